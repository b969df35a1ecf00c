import type { BluetoothApi, FoundDevice } from '../../src/platform/kit/bluetoothApi'
import type { StoredNight, Transfer } from '../../src/platform/kit/storedNights'
import { every } from '../clock'
import type { Commands, Family, PhoneEnd } from '../devices/commands'
import type { Device } from '../devices/device'
import { Refused } from '../faults'
import type { Listeners } from '../listeners'
import type { BluetoothObject } from '../models'
import { ears } from './ears'
import { BLE_RET, type KitPage, noAnswer } from './page'
import { each, strict } from './strict'
import { transfer } from './transfer'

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
      for (const { radio } of devices.all) {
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
  device: Device | undefined
  readonly phone: PhoneEnd

  constructor(
    readonly changes: Listeners<[address: string, connected: boolean]>,
    hear: PhoneEnd['hear'],
  ) {
    this.phone = { hear, down: () => this.down() }
  }

  open(device: Device) {
    this.device = device
    device.radio.link(this.phone)
    this.changes.tell(device.state.deviceMac, true)
  }

  close = () => this.device?.radio.drop()

  private down() {
    const address = this.device?.state.deviceMac ?? ''
    this.device = undefined
    this.changes.tell(address, false)
  }
}

/** A Bluetooth object of the kit: the phone's adapter, a search, a link, and what its family says over it. */
export function bluetoothApi<Played extends Device, Api extends BluetoothApi>(
  page: KitPage,
  name: BluetoothObject,
  { commands, registrations }: Family<Played, Api>,
  /** Calls that hand over nights, each by what it takes from the monitor. */
  transfers: Record<string, (device: Played, record: Parameters<Transfer>[0]) => StoredNight[]> = {},
) {
  const { phone, devices, errors } = page.world
  const { members, hear } = ears(page, name, registrations)
  const search = new Search(page, `${name}.scanBleDevices`)
  const link = new Link(page.listeners(), hear)
  page.radios.push({ search, link })
  page.offers(name, [
    'initBle',
    'scanBleDevices',
    'connectDevice',
    ...[commands, registrations, transfers].flatMap(Object.keys),
  ])
  /** Which attempt to connect is the newest. */
  let attempts = 0
  let takesMuch = true

  const needAdapter = () => {
    if (!phone.switches.bluetooth) throw new Refused(BLE_RET.status.fail)
  }
  const nearby = (address: string) => devices.all.find(({ radio }) => radio.advertise()?.deviceId === address)
  /** Whether a device with this address is in range; else a wait in vain. */
  function reach(address: string) {
    needAdapter()
    const device = nearby(address)
    if (device && device.model.bluetooth !== name) {
      errors.push(`${name} does not speak to ${device.name}`)
      throw new Refused(BLE_RET.status.fail)
    }
    if (!device) return noAnswer()
  }
  const operation = (operation: keyof typeof commands & string) => (record: Parameters<typeof page.call>[1]) => {
    const { device } = link
    const carryOut = (sent: object) => {
      if (!device) throw new Refused(BLE_RET.status.fail)
      device.receive(operation, sent)
      const work = commands[operation] as (device: Device, sent: object, by: PhoneEnd) => unknown
      return work(device, sent, link.phone)
    }
    page.call(`${name}.${operation}`, record, carryOut, { arrives: () => link.device === device, device })
  }

  const api: Omit<BluetoothApi, keyof Commands<Device, BluetoothApi> | 'mtu' | 'DEVICE_CONNECTION_STATE'> = {
    initBle: (_, _ask, handler) => page.call(`${name}.initBle`, { handler }, needAdapter),
    getBluetoothAdapterState: (answer) => answer(Number(phone.switches.bluetooth)),
    onBluetoothAdapterStateChange: page.bluetooth.add,
    removeBluetoothAdapterStateListener: page.bluetooth.remove,
    scanBleDevices: (milliseconds, _, found) => phone.switches.bluetooth && search.start(milliseconds, found),
    stopBluetoothDevicesDiscovery: () => search.stop(),
    connectDevice(address, timeout = PATIENCE, answer) {
      link.close()
      const attempt = ++attempts
      const handler = (code: number) => {
        const wanted = code === BLE_RET.status.suc && attempt === attempts
        // Meanwhile Bluetooth may be off, and the device away or with another phone.
        const device = wanted && phone.switches.bluetooth && nearby(address)
        if (device) link.open(device)
        answer(link.device?.state.deviceMac === address)
      }
      const way = { takes: CONNECTS_IN, device: nearby(address) }
      page.call(`${name}.connectDevice`, { timeout, handler }, () => reach(address), way)
    },
    closeConnection: link.close,
    initConfig({ mtu }) {
      takesMuch = mtu
    },
    getConnectionState: () => !!link.device,
    onBLEConnectionStateChange: (address, hear) =>
      link.changes.add((changed, connected) => changed === address && hear(connected)),
    removeConnectionStateListener: link.changes.remove,
  }
  const transferOf = (call: string) =>
    transfer(
      page,
      `${name}.${call}`,
      () => link.device,
      (record) => transfers[call](link.device as Played, record),
    )
  const object = { ...api, ...each(commands, operation), ...members, ...each(transfers, transferOf) }
  Object.defineProperties(object, {
    mtu: { get: () => (link.device && takesMuch ? 185 : 23) },
    DEVICE_CONNECTION_STATE: { get: () => !!link.device },
  })
  return strict(object as unknown as Api, name, errors)
}
