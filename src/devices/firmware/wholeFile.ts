/*
 * Announces a firmware file over a Bluetooth link, then hands it over in one transfer and follows
 * the progress reports. If the announcement fails, nothing is sent. The result is true on success,
 * `undefined` if the transfer failed with at most one piece left, and otherwise false.
 */
import type { BluetoothApi } from '../../platform/kit/bluetoothApi'
import type { WholeFileApi } from '../../platform/kit/firmware'
import { versionInHundredths } from '../../platform/versionNumber'
import type { BluetoothConnection } from '../links/overBluetooth'
import { transfer } from '../links/transfer'
import type { SendFirmware } from './firmwareFile'

const SILENCE = 30_000
/** Bytes. */
const PIECE = 512

/** The kit gets the whole file, and cuts it into pieces itself. */
export const wholeFile =
  (link: BluetoothConnection<BluetoothApi & WholeFileApi>): SendFirmware =>
  async (attempt, { firmware, bytes }, tell) => {
    const { devVer, crcDes, crcBin } = firmware
    const summary = { version: versionInHundredths(devVer), length: bytes.length, crcDes, crcBin }
    const announced = link.askNow('sendUpgradeInfo', { ...summary, isInTime: attempt.isInTime, _retryTimes: 3 })
    if (!(await attempt.until(announced)).ok) return false
    // Until the first report the whole file counts as missing.
    let rest = bytes.length
    const sent = transfer(link, (api, goesOn, completion) =>
      api.sendHoleUpgradePacket({
        packet: bytes,
        offset: 0,
        length: PIECE,
        everyPacketHandle(offset, total) {
          if (!goesOn()) return
          attempt.limit(SILENCE)
          // With a total of 100,000, a failure after offset 99,600 leaves 400 and gives
          // `undefined`; after 99,000 it leaves 1000 and gives false.
          rest = total - offset
          tell((100 * offset) / total)
        },
        completion,
      }),
    )
    // A device that has the last piece restarts, perhaps before its answer arrives.
    return (await attempt.until(sent)).ok || (rest <= PIECE ? undefined : false)
  }
