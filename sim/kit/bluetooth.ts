import type { BluetoothApi, FoundDevice } from '../../src/platform/kit/bluetoothApi'
import { every } from '../clock'
import type { Commands } from '../devices/commands'
import type { Monitor } from '../devices/monitor'
import { Refused } from '../faults'
import type { Listeners } from '../listeners'
import { BLE_RET, type KitPage, noAnswer } from './page'
import { each, strict } from './strict'

const REPORTS_EVERY = 500
const CONNECTS_IN = 500
const PATIENCE = 10_000

/** A search, which reports every device in range again and again. */
class Search {
  running = false
  private end = () => {}

  constructor(
    private readonly page: KitPage,
    private readonly name: string,
  ) {}

  start(milliseconds: number | undefined, found: (device: FoundDevice) => unknown) {
    const { clock, devices } = this.page.world
    this.stop()
    this.running = true
    const hear = (device: FoundDevice) => {
      if (this.end === end && found(device) === true) this.stop()
    }
    const stopReports = every(clock, REPORTS_EVERY, () => {
      for (const { radio } of devices.monitors) {
        const device = radio.advertise()
        if (device) this.page.tell(this.name, device, hear)
      }
    })
    const limit = milliseconds && clock.setTimeout(() => this.stop(), milliseconds)
    const end = () => {
      stopReports()
      clock.clearTimeout(limit)
    }
    this.end = end
  }

  stop() {
    this.end()
    this.end = () => {}
    this.running = false
  }
}

/** The phone's end of a Bluetooth link to one device. */
class Link {
  device: Monitor | undefined

  constructor(readonly changes: Listeners<[address: string, connected: boolean]>) {}

  open(device: Monitor) {
    const { deviceMac } = device.state
    this.device = device
    device.radio.link(() => {
      this.device = undefined
      this.changes.tell(deviceMac, false)
    })
    this.changes.tell(deviceMac, true)
  }

  close = () => this.device?.radio.drop()
}

/** A Bluetooth object of the kit: the phone's adapter, a search, a link, and what the family answers over it. */
export function bluetoothApi<Api extends BluetoothApi>(page: KitPage, name: string, commands: Commands<Monitor, Api>) {
  const { phone, devices, errors } = page.world
  const search = new Search(page, `${name}.scanBleDevices`)
  const link = new Link(page.listeners())
  page.radios.push({ search, link })

  const needAdapter = () => {
    if (!phone.switches.bluetooth) throw new Refused(BLE_RET.status.fail)
  }
  /** The device in range with this address, or a wait in vain. */
  const reach = (address: string) => {
    needAdapter()
    return devices.monitors.find(({ radio }) => radio.advertise()?.deviceId === address) ?? noAnswer()
  }
  const operation = (operation: keyof typeof commands & string) => (record: Parameters<typeof page.call>[1]) => {
    const { device } = link
    const carryOut = (sent: object) => {
      if (!device) throw new Refused(BLE_RET.status.fail)
      device.receive(operation, sent)
      return (commands[operation] as (device: Monitor, sent: object) => unknown)(device, sent)
    }
    page.call(`${name}.${operation}`, record, carryOut, { arrives: () => link.device === device })
  }

  const api: Omit<BluetoothApi, keyof Commands<Monitor, BluetoothApi>> = {
    initBle: (_, _ask, handler) => page.call(`${name}.initBle`, { handler }, needAdapter),
    getBluetoothAdapterState: (answer) => answer(Number(phone.switches.bluetooth)),
    onBluetoothAdapterStateChange: page.bluetooth.add,
    removeBluetoothAdapterStateListener: page.bluetooth.remove,
    scanBleDevices: (milliseconds, _, found) => phone.switches.bluetooth && search.start(milliseconds, found),
    stopBluetoothDevicesDiscovery: () => search.stop(),
    connectDevice(address, timeout = PATIENCE, answer) {
      link.close()
      const handler = (code: number, device: Monitor) => {
        if (code === BLE_RET.status.suc) link.open(device)
        answer(code === BLE_RET.status.suc)
      }
      page.call(`${name}.connectDevice`, { timeout, handler }, () => reach(address), { takes: CONNECTS_IN })
    },
    closeConnection: link.close,
    getConnectionState: () => !!link.device,
    onBLEConnectionStateChange: (address, hear) =>
      link.changes.add((changed, connected) => changed === address && hear(connected)),
    removeConnectionStateListener: link.changes.remove,
  }
  return strict({ ...api, ...each(commands, operation) } as unknown as Api, name, errors)
}
