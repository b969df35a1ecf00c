import { kOperationStatus, type OperationStatus } from '../codes'
import type { BluetoothDeviceInfo, FoundDevice } from './bluetoothApi'
import { kit } from './kit'

/** How a Bluetooth operation ended, in the numbers that screens choose their message by. */
export function convertBLECodeToWXCode(code: number): OperationStatus {
  const { suc, timeout } = kit().BLE_RET.status
  if (code === suc) return kOperationStatus.Succeed
  return code === timeout ? kOperationStatus.Timeout : kOperationStatus.BLEFailed
}

/** The serial number that a device nearby advertises. Some leave out its dash, some append more to it. */
export function parseDeviceName({ advertisData }: Pick<FoundDevice, 'advertisData'>): string {
  const text = kit().bufUtil.ab2str(advertisData)
  return text.length === 12 ? `${text.slice(0, 2)}-${text.slice(2)}` : text.slice(0, 13)
}

/** The address that the latex pillow advertises in place of its serial number: "A4:C1:38:00:00:82". */
export const advertisedAddress = ({ advertisData }: Pick<FoundDevice, 'advertisData'>) =>
  Array.from(advertisData)
    .slice(0, 6)
    .map((byte) => byte.toString(16).padStart(2, '0').toUpperCase())
    .join(':')

const two = (number: number) => String(number).padStart(2, '0')

/** "1.05", from whichever fields the family fills in. */
export function softwareVersion(info: BluetoothDeviceInfo): string {
  const { softMajor, softMinor, currentVersion, currVersion, softVersion, deviceVersion } = info
  if (softMajor || softMinor) return `${softMajor}.${two(softMinor)}`
  if (currentVersion) return `${Math.floor(currentVersion / 100)}.${two(currentVersion % 100)}`
  return currVersion || softVersion || deviceVersion
}
