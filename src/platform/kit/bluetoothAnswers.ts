import { kOperationStatus, type OperationStatus } from '../codes'
import type { BluetoothDeviceInfo, FoundDevice } from './bluetoothApi'
import { kit } from './kit'

/** Turns the kit's status code into the one by which screens choose their message. */
export function convertBLECodeToWXCode(code: number): OperationStatus {
  const { suc, timeout } = kit().BLE_RET.status
  if (code === suc) return kOperationStatus.Succeed
  return code === timeout ? kOperationStatus.Timeout : kOperationStatus.BLEFailed
}

/** Whether a link's state means "connected": the kit sends `true`, or a code of its own, which may be 0. */
export const isUp = (state: unknown) => state === true || state === kit().BLE_RET.connection.connected

/** Like `isUp`, for the answer of a call that connects: it may also be the general success code. */
export const hasConnected = (answer: unknown) => answer === kit().BLE_RET.status.suc || isUp(answer)

/** The serial number that a nearby device advertises. Some devices leave out the dash, some append more text. */
export function parseDeviceName({ advertisData }: Pick<FoundDevice, 'advertisData'>): string {
  const text = kit().bufUtil.ab2str(advertisData)
  return text.length === 12 ? `${text.slice(0, 2)}-${text.slice(2)}` : text.slice(0, 13)
}

/** The address that the latex pillow advertises in place of its serial number: "A4:C1:38:00:00:82". */
export const advertisedAddress = ({ advertisData }: Pick<FoundDevice, 'advertisData'>) =>
  Array.from(new Uint8Array(advertisData).slice(0, 6), (byte) => byte.toString(16).padStart(2, '0').toUpperCase()).join(
    ':',
  )

const two = (number: number) => String(number).padStart(2, '0')

/**
 * "1.05", from the fields that the family fills in. `zero`: how to write a second part that is 0. At binding the server
 * gets "2.00", later "2.0".
 */
export function softwareVersion(info: BluetoothDeviceInfo, zero = '00'): string {
  const { softMajor, softMinor, currentVersion, currVersion, softVersion, deviceVersion } = info
  if (softMajor || softMinor) return `${softMajor}.${softMinor ? two(softMinor) : zero}`
  if (currentVersion) return `${Math.floor(currentVersion / 100)}.${two(currentVersion % 100)}`
  return currVersion || softVersion || deviceVersion
}
