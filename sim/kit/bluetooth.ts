import type { BeddingModuleApi, FoundDevice } from '../../src/platform/kit/bluetoothApi'
import { every } from '../clock'
import type { Monitor } from '../devices/monitor'
import { wifiSetup } from '../devices/wifiSetup'
import { Refused } from '../faults'
import { Listeners } from './listeners'
import { BLE_RET, type KitPage, noAnswer } from './page'
import { strict } from './strict'

const REPORTS_EVERY = 500
const CONNECTS_IN = 500

/** Reports every device in range again and again. Answers the end of the search. */
function search(
  page: KitPage,
  name: string,
  milliseconds: number | undefined,
  found: (device: FoundDevice) => unknown,
) {
  const { clock, devices } = page.world
  let searching = true
  const end = () => {
    searching = false
    stop()
    clock.clearTimeout(limit)
  }
  const hear = (device: FoundDevice) => {
    if (searching && found(device) === true) end()
  }
  const stop = every(clock, REPORTS_EVERY, () => {
    for (const { radio } of devices.monitors) {
      const device = radio.advertise()
      if (device) page.tell(name, device, hear)
    }
  })
  const limit = milliseconds && clock.setTimeout(end, milliseconds)
  return end
}

/** One Bluetooth object of the kit: the adapter, a search, and the link to one device. */
export function bluetoothObject(page: KitPage, name: string): BeddingModuleApi {
  const { phone, devices, errors } = page.world
  const links = new Listeners<[address: string, connected: boolean]>()
  let linked: Monitor | undefined
  let endSearch = () => {}

  const adapterOn = () => {
    if (!phone.switches.bluetooth) throw new Refused(BLE_RET.status.fail)
  }
  const closeConnection = () => linked?.radio.drop()
  page.bluetoothOff.add(() => {
    endSearch()
    closeConnection()
  })

  const link = (device: Monitor) => {
    linked = device
    device.radio.link(() => {
      linked = undefined
      links.tell(device.state.deviceMac, false)
    })
    links.tell(device.state.deviceMac, true)
  }

  /** The device in reach with this address, or a wait in vain. */
  const reach = (address: string) => {
    adapterOn()
    return devices.monitors.find(({ radio }) => radio.advertise()?.deviceId === address) ?? noAnswer()
  }

  const operation = <Name extends keyof typeof wifiSetup>(operation: Name) =>
    ((record: Parameters<BeddingModuleApi[Name]>[0]) => {
      const device = linked
      const work = wifiSetup[operation] as (device: Monitor, sent: object) => unknown
      const carryOut = (sent: object) => {
        if (!device) throw new Refused(BLE_RET.status.fail)
        device.receive(operation, sent)
        return work(device, sent)
      }
      page.call(`${name}.${operation}`, record as never, carryOut, { arrives: () => linked === device })
    }) as BeddingModuleApi[Name]

  const api: BeddingModuleApi = {
    initBle: (_, _ask, handler) => page.call(`${name}.initBle`, { handler }, adapterOn),
    getBluetoothAdapterState: (answer) => answer(Number(phone.switches.bluetooth)),
    onBluetoothAdapterStateChange: page.bluetooth.add,
    removeBluetoothAdapterStateListener: page.bluetooth.remove,
    scanBleDevices(milliseconds, _, found) {
      endSearch()
      if (phone.switches.bluetooth) endSearch = search(page, `${name}.scanBleDevices`, milliseconds, found)
    },
    stopBluetoothDevicesDiscovery: () => endSearch(),
    connectDevice(address, timeout = 10_000, answer) {
      closeConnection()
      const handler = (code: number, device: Monitor) => {
        if (code === BLE_RET.status.suc) link(device)
        answer(code === BLE_RET.status.suc)
      }
      page.call(`${name}.connectDevice`, { timeout, handler }, () => reach(address), { takes: CONNECTS_IN })
    },
    closeConnection,
    getConnectionState: () => !!linked,
    onBLEConnectionStateChange: (address, hear) =>
      links.add((changed, connected) => changed === address && hear(connected)),
    removeConnectionStateListener: links.remove,
    getDeviceInfo: operation('getDeviceInfo'),
    serverConfig: operation('serverConfig'),
    wifiConfig: operation('wifiConfig'),
    getWifiStatus: operation('getWifiStatus'),
    querySensorState: operation('querySensorState'),
  }
  return strict(api, name, errors)
}
