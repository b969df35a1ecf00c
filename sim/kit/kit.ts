import type { Kit } from '../../src/platform/kit/kit'
import type { World } from '../world'

/** The device kit as the page sees it, and what the phone itself needs of it. */
export interface KitObjects {
  /** Put on the page as `tallorbase`. */
  page: Kit
  /** Lets go of a linked device, by its serial number. */
  drop(deviceName: string): undefined
  linked(deviceName: string): boolean
}

const BLE_RET = {
  status: { suc: 0, fail: -1, timeout: -2 },
  bleStatus: { available: 1, unavailable: 0 },
  connection: { connected: true, disconnected: false },
}

export function simulatedKit({ phone }: World): KitObjects {
  const adapterListeners = new Map<number, (on: boolean) => void>()
  const networkListeners = new Set<(reachable: boolean) => void>()
  let ids = 0
  phone.onChange(({ bluetooth, network }) => {
    if (bluetooth !== undefined) for (const hear of adapterListeners.values()) hear(bluetooth)
    if (network !== undefined) for (const hear of networkListeners) hear(network > 0)
  })
  const adapter = {
    getBluetoothAdapterState: (answer: (state: number) => void) => answer(Number(phone.switches.bluetooth)),
    onBluetoothAdapterStateChange: (hear: (on: boolean) => void) => {
      adapterListeners.set(++ids, hear)
      return ids
    },
    removeBluetoothAdapterStateListener: (id: number) => void adapterListeners.delete(id),
  }
  class SocketClient {
    onNetworkState = (hear: (reachable: boolean) => void) => void networkListeners.add(hear)
  }
  const page: Kit = {
    DEVICE_TYPE: {},
    BLE_RET,
    bufUtil: { ab2str: (bytes) => String.fromCharCode(...Array.from(bytes)) },
    tallorBleNative: { getSystemInfoSync: () => ({ platform: 0 }) },
    setLogConfig: () => undefined,
    log: { l: () => undefined, i: () => undefined, w: () => undefined, e: () => undefined },
    pillowBleApi: adapter,
    SocketClient,
  }
  return { page, drop: () => undefined, linked: () => false }
}
