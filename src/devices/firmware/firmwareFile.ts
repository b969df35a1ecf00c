import { phone } from '../../platform/bridge/phone'
import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'

/** A downloaded firmware. It is never stored. */
export interface FirmwareFile {
  firmware: FirmwareUpgradeInfo
  bytes: number[]
}

/**
 * Sends the file to the device, and reports the progress. Returns whether the device has all of it; `undefined` if the
 * last answer is missing. Then the version after its restart tells.
 */
export type SendFirmware = (
  attempt: Attempt,
  file: FirmwareFile,
  tell: (percent: number) => void,
) => Promise<boolean | undefined>

/** Returns `undefined` if the file isn't complete. */
export async function downloadFirmware(firmware: FirmwareUpgradeInfo): Promise<FirmwareFile | undefined> {
  const { url, fileLen } = firmware
  const answer = await phone.ask('device/downloadUpgradePacket', { url })
  if (!answer.ok) return undefined
  const { data: bytes } = answer.data
  return bytes.length > 0 && (!fileLen || bytes.length === fileLen) ? { firmware, bytes } : undefined
}
