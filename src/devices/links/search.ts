import { parseDeviceName } from '../../platform/kit/bluetoothAnswers'
import { type FoundDevice, foundDevice } from '../../platform/kit/bluetoothApi'
import { kit } from '../../platform/kit/kit'
import type { BoundDevice } from '../kinds/boundDevice'

type Hear = (device: FoundDevice) => void

const seekers = new Set<Hear>()

/** The kit needs this before each search and each connection. Tells whether Bluetooth is there. */
export const startBluetooth = () =>
  new Promise<boolean>((resolve) => {
    const { pillowBleApi: adapter, BLE_RET } = kit()
    adapter.initBle(undefined, true, (code) => resolve(code === BLE_RET.status.suc))
  })

async function search() {
  if (!(await startBluetooth()) || !seekers.size) return
  kit().pillowBleApi.scanBleDevices(undefined, true, (given) => {
    const device = foundDevice(given)
    if (device) for (const seeker of [...seekers]) seeker(device)
  })
}

/** Hears what is on the air nearby, each device again and again. All who look share one search. Answers the undo. */
export function followNearby(hear: Hear): () => void {
  seekers.add(hear)
  if (seekers.size === 1) search()
  return () => {
    if (seekers.delete(hear) && !seekers.size) kit().pillowBleApi.stopBluetoothDevicesDiscovery()
  }
}

/** The first device nearby that fits, or nothing after so many milliseconds, or once nobody waits for it any more. */
export const findNearby = (fits: (device: FoundDevice) => boolean, within: number, gone: AbortSignal) =>
  new Promise<FoundDevice | undefined>((resolve) => {
    const end = (found?: FoundDevice) => {
      clearTimeout(timer)
      stop()
      resolve(found)
    }
    const timer = setTimeout(end, within)
    const stop = followNearby((device) => fits(device) && end(device))
    gone.addEventListener('abort', () => end())
  })

/** Tells a device among those nearby by the serial number that it advertises. */
export const hasSerialNumber =
  ({ deviceName }: BoundDevice) =>
  (found: FoundDevice) =>
    // Every name begins with an empty one.
    deviceName !== '' && parseDeviceName(found).startsWith(deviceName)
