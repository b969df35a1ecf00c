import { phone } from '../../platform/bridge/phone'
import type { FirmwareUpgradeInfo } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'

/** A firmware that the phone holds in its hands. It is kept nowhere. */
export interface Delivery {
  firmware: FirmwareUpgradeInfo
  bytes: number[]
}

/** Hands the file over and tells how far it is. True once the device has all of it. */
export type Transfer = (attempt: Attempt, file: Delivery, tell: (percent: number) => void) => Promise<boolean>

/** Nothing when it could not be had whole. */
export async function fetchFirmware(firmware: FirmwareUpgradeInfo): Promise<Delivery | undefined> {
  const { url, fileLen } = firmware
  const answer = await phone.ask('device/downloadUpgradePacket', { url })
  if (!answer.ok) return undefined
  const { data: bytes } = answer.data
  return bytes.length > 0 && (!fileLen || bytes.length === fileLen) ? { firmware, bytes } : undefined
}
