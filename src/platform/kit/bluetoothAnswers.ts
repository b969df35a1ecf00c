import { kOperationStatus, type OperationStatus } from '../codes'
import type { BluetoothDeviceInfo, FoundDevice } from './bluetoothApi'
import { kit } from './kit'

/** How a Bluetooth operation ended, in the numbers that screens choose their message by. */
export function convertBLECodeToWXCode(code: number): OperationStatus {
  const { suc, timeout } = kit().BLE_RET.status
  if (code === suc) return kOperationStatus.Succeed
  return code === timeout ? kOperationStatus.Timeout : kOperationStatus.BLEFailed
}

/** Of a link. The kit says it with `true`, or with a state of its own that may be 0. */
export const isUp = (state: unknown) => state === true || state === kit().BLE_RET.connection.connected

/** The answer to a call that connects may also be the code of any success. */
export const hasConnected = (answer: unknown) => answer === kit().BLE_RET.status.suc || isUp(answer)

/** The serial number that a device nearby advertises. Some leave out its dash, some append more to it. */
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

/** "1.05", from whichever fields the family fills in. The server is told of a new device's "2.00", and later of "2.0". */
export function softwareVersion(info: BluetoothDeviceInfo, none = '00'): string {
  const { softMajor, softMinor, currentVersion, currVersion, softVersion, deviceVersion } = info
  if (softMajor || softMinor) return `${softMajor}.${softMinor ? two(softMinor) : none}`
  if (currentVersion) return `${Math.floor(currentVersion / 100)}.${two(currentVersion % 100)}`
  return currVersion || softVersion || deviceVersion
}
