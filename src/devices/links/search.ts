import { exchange } from '../../platform/kit/ask'
import { parseDeviceName } from '../../platform/kit/bluetoothAnswers'
import { type FoundDevice, foundDevice } from '../../platform/kit/bluetoothApi'
import { kit } from '../../platform/kit/kit'
import type { BoundDevice } from '../../platform/server/deviceRecords'

type Listener = (device: FoundDevice) => void

const seekers = new Set<Listener>()
/** Whether the kit searches. If Bluetooth can't start, it doesn't, and the next listener tries again. */
let isSearching = false

/**
 * The kit needs this before each search and each connection. Returns whether Bluetooth is on. `within`: milliseconds
 * after which the answer is lost. Before a search the phone may first ask its user.
 */
export const startBluetooth = async (within?: number) =>
  (
    await exchange('initBle', (answer) => {
      if (within) setTimeout(answer, within, kit().BLE_RET.status.timeout)
      kit().pillowBleApi.initBle(undefined, true, answer)
    })
  ).ok

async function search() {
  if (!(await startBluetooth()) || !seekers.size || isSearching) return
  isSearching = true
  const hear = (given: unknown) => {
    const device = foundDevice(given)
    if (device) for (const seeker of [...seekers]) seeker(device)
  }
  // It has no answer, but the call may throw.
  exchange('scanBleDevices', () => kit().pillowBleApi.scanBleDevices(undefined, true, hear))
}

/** Calls `listener` again and again with each nearby device. All callers share one search. Returns the undo. */
export function followNearby(listener: Listener): () => void {
  seekers.add(listener)
  if (!isSearching) search()
  return () => {
    if (!seekers.delete(listener) || seekers.size) return
    isSearching = false
    kit().pillowBleApi.stopBluetoothDevicesDiscovery()
  }
}

/** The first nearby device that fits; `undefined` after `within` milliseconds, or once `gone` is aborted. */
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

/** Whether a nearby device advertises the serial number of this one. */
export const hasSerialNumber =
  ({ deviceName }: BoundDevice) =>
  (found: FoundDevice) =>
    // Every text starts with an empty one.
    deviceName !== '' && parseDeviceName(found).startsWith(deviceName)
