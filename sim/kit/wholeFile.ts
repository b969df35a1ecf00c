import type { FirmwareApi, WholeFileApi } from '../../src/platform/kit/firmware'
import { BLE_RET } from './page'

const PIECE = 83

/** Sends a whole file: the kit itself splits it into pieces. */
export function withWholeFile<Api extends FirmwareApi>(api: Api) {
  const sendHoleUpgradePacket: WholeFileApi['sendHoleUpgradePacket'] = (record) => {
    const { packet, length, everyPacketHandle, completion } = record
    function next(offset: number) {
      if (offset === packet.length) return completion(BLE_RET.status.suc)
      const content = packet.slice(offset, offset + length)
      const end = offset + content.length
      const handler = (code: number) => {
        if (code !== BLE_RET.status.suc) return completion(code)
        everyPacketHandle(end, packet.length)
        next(end)
      }
      api.sendUpgradeDetail({ msgType: PIECE, offset, length: content.length, content, handler })
    }
    next(record.offset)
  }
  return Object.assign(api, { sendHoleUpgradePacket })
}
