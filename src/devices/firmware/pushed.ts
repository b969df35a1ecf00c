import { exchange } from '../../platform/kit/ask'
import { type PushApi, pushReport } from '../../platform/kit/firmware'
import { kit } from '../../platform/kit/kit'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_MINUTE } from '../../platform/time/units'
import type { Attempt } from '../attempt'
import type { FirmwareFile, SendFirmware } from './firmwareFile'

/** The standard Bluetooth service for receiving files. */
const OBJECT_PUSH = '00001105-0000-1000-8000-00805F9B34FB'

const bond = (api: PushApi, { deviceType, macAddr = '' }: BoundDevice, version: string) =>
  exchange(`createBond, kind ${deviceType},`, (answer) => api.createBond(deviceType, macAddr, version, answer))

/**
 * A push can't be cancelled, so reports may still come after the attempt's end. They are ignored. It also goes on in a
 * locked phone, which may lose the reports.
 */
function push(attempt: Attempt, api: PushApi, device: BoundDevice, file: FirmwareFile, tell: Tell) {
  const { deviceType, macAddr = '' } = device
  const { url } = file.firmware
  const name = url.slice(url.lastIndexOf('/') + 1)
  return new Promise<boolean | undefined>((resolve) => {
    let isOver = false
    const end = (isWhole?: boolean) => {
      isOver = true
      resolve(isWhole)
    }
    const awaitReport = () => attempt.limit(MS_PER_MINUTE, end)
    attempt.onEnd(end)
    awaitReport()
    const pushing = exchange(`sendDataByTraditionalBT, kind ${deviceType},`, (answer) =>
      api.sendDataByTraditionalBT(name, macAddr, OBJECT_PUSH, file.bytes, (given) => {
        const { status = kit().BLE_RET.status.fail, progress = 0 } = pushReport(given) ?? {}
        if (isOver) return
        if (status !== 0) return answer(status)
        awaitReport()
        tell(progress)
        if (progress >= 100) answer(0)
      }),
    )
    pushing.then(({ ok }) => end(ok))
  })
}
type Tell = Parameters<SendFirmware>[2]

/** If the phone can't push the file, `otherwise` sends it. */
export const pushed =
  (api: () => PushApi, device: BoundDevice, otherwise: SendFirmware): SendFirmware =>
  async (attempt, file, tell) => {
    attempt.limit(MS_PER_MINUTE)
    const bonded = await attempt.until(bond(api(), device, file.firmware.devVer))
    const isWhole = bonded.ok && attempt.isInTime() && (await attempt.until(push(attempt, api(), device, file, tell)))
    return isWhole === false ? otherwise(attempt, file, tell) : isWhole
  }
