import type { Clock } from '../clock'
import type { Dialect } from '../dialect'
import { Refused } from '../faults'
import { type Identity, type Model, modelOf } from '../models'
import type { Pairing } from '../server/lampSettings'
import { BluetoothUpdate, type BluetoothUpdateState, noBluetoothUpdate } from './bluetoothUpdate'
import type { PhoneEnd, PushesOf } from './commands'
import type { DeviceServer } from './deviceServer'
import { fieldsOf } from './fields'
import { Firmware, type FirmwareState, noUpdate } from './firmware'
import { Radio } from './radio'
import { type Sent, withoutSecrets } from './sent'
import { type Network, noWifi, Wifi, type WifiState, wifiAtHome } from './wifi'

/** The error code of a device that is updating or busy. */
export const BUSY = 5

/** The operations that a device accepts during an update over Bluetooth. */
const DURING_UPDATE = /^(get|sendUp)/

/** The state that all devices have, as plain data. A twin adds its own. */
export interface DeviceState extends Identity {
  /** Plugged in, or switched on. */
  powered: boolean
  /** Within the phone's Bluetooth range. */
  inRange: boolean
  /** The next transfer is interrupted: after one more night or piece of firmware the phone is out of range. */
  losesPhone: boolean
  /** Percent. Only for devices with a battery. */
  battery: number
  wifi: WifiState
  firmware: FirmwareState
  bluetoothUpdate: BluetoothUpdateState
}

/** A device that is set up in the user's home. */
export const newDevice = (identity: Identity, { server }: Model): DeviceState => ({
  ...identity,
  powered: true,
  inRange: true,
  losesPhone: false,
  battery: 100,
  wifi: server ? wifiAtHome() : noWifi(),
  firmware: noUpdate(),
  bluetoothUpdate: noBluetoothUpdate(),
})

/** The world as devices need it. */
export interface Home {
  clock: Clock
  /** The form of its answers. */
  dialect: Dialect
  server: DeviceServer
  networks: readonly Network[]
}

/**
 * The base of all devices: identity, power, connections and updates. Its row in `models.ts` says whether phones reach
 * it over Bluetooth, over the device server, or both. All other functions are in its twin, which extends this class.
 * `Api` is the interface of its kit object.
 */
export class Device<State extends DeviceState = DeviceState, Api = object> {
  readonly model: Model
  readonly radio: Radio
  readonly wifi: Wifi
  readonly firmware: Firmware
  readonly bluetoothUpdate: BluetoothUpdate
  /** The received commands, oldest first. */
  readonly sent: Sent[] = []

  constructor(
    protected readonly home: Home,
    readonly state: State,
  ) {
    const { clock, networks } = home
    this.model = modelOf(state.deviceType) as Model
    this.radio = new Radio(
      state,
      () => !!this.model.bluetooth && this.state.powered && this.state.inRange && !state.bluetoothUpdate.away,
      (phone) => {
        this.bluetoothUpdate.linkLost()
        this.forget(phone)
      },
    )
    this.wifi = new Wifi(clock, state.wifi, networks, this)
    this.firmware = new Firmware(clock, state.firmware, this)
    this.bluetoothUpdate = new BluetoothUpdate(clock, state.bluetoothUpdate, this)
  }

  get deviceId() {
    return this.state.deviceId
  }

  get deviceType() {
    return this.state.deviceType
  }

  /** A second device of a kind also has its serial number in the name. */
  get name() {
    const { name, serial } = this.model
    return this.state.deviceName === serial ? name : `${name} ${this.state.deviceName}`
  }

  /** The Wi-Fi network that it opens until it is set up. */
  get ownNetwork() {
    const { opens } = this.model
    if (!opens || !this.state.powered || this.state.wifi.network) return undefined
    return { ...opens, ssid: opens.name + this.deviceId.slice(0, 2) + this.deviceId.slice(-2) }
  }

  /** It gives only the fields that it must. */
  get terse() {
    return this.home.dialect.terse
  }

  /** A terse device gives no list instead of an empty one. */
  listed<Entry>(entries: Entry[]): Entry[] {
    return this.terse && !entries.length ? (undefined as never) : entries
  }

  get online() {
    return this.wifi.online
  }

  /** Continues after a restart of the world. */
  wake() {
    this.wifi.wake()
    this.firmware.wake()
    this.bluetoothUpdate.wake()
  }

  pullPlug() {
    this.state.powered = false
    this.radio.drop()
    this.firmware.stop()
    this.bluetoothUpdate.powerLost()
    this.wifi.leave()
  }

  plugIn() {
    if (this.model.battery && !this.state.battery) return
    this.state.powered = true
    this.wifi.start()
  }

  /** An empty battery switches it off. */
  charge(percent: number) {
    const wasEmpty = !this.state.battery
    this.state.battery = percent
    if (!percent) this.pullPlug()
    else if (wasEmpty) this.plugIn()
  }

  carry(inRange: boolean) {
    this.state.inRange = inRange
    if (!inRange) this.radio.drop()
  }

  /** Called after each night or piece of firmware that was transferred. */
  pieceTransferred() {
    if (!this.state.losesPhone) return
    this.state.losesPhone = false
    this.carry(false)
  }

  /** Receives a command. `by`: the user who sent it over the device server. */
  receive(operation: string, record: object, by?: number) {
    this.sent.push({ at: this.home.clock.now(), by, operation, record: withoutSecrets(record) })
    const isBusy = this.firmware.running || (this.bluetoothUpdate.running && !DURING_UPDATE.test(operation))
    if (isBusy) throw new Refused(BUSY)
    for (const field of fieldsOf(this.model, operation)) Reflect.get(record, field)
  }

  /** Sends a push message to all phones, over Bluetooth and over the device server. */
  tell<Name extends keyof PushesOf<Api> & string>(name: Name, ...push: Extract<PushesOf<Api>[Name], unknown[]>) {
    this.radio.tell(name, push)
    this.home.server.push(this, name, ...(push as unknown[]))
  }

  /** A phone has disconnected. Stops all that it had started. */
  forget(_phone: PhoneEnd) {}

  /** Closes all sockets to this device. */
  breakConnection() {
    this.home.server.closeNode(this)
  }

  /** Starts to download and install this version. */
  update(version: string) {
    this.firmware.start(version)
  }

  tellUpdate(updateStatus: number, progress: number) {
    const { deviceId, deviceType } = this
    this.home.server.push(this, 'registerUpdateCallback', { deviceId, deviceType, updateStatus, progress })
  }

  restart(version: string) {
    this.state.version = version
    this.wifi.leave()
    this.wifi.start(12_000)
  }

  networkJoined() {
    if (this.model.leavesBluetooth) this.radio.drop()
  }

  onlineChanged() {
    this.home.server.tellOnline(this)
    if (!this.online) return
    this.home.server.deviceConnected(this)
    this.fetchSettings()
  }

  /** Loads the settings that phones have saved on the server. */
  fetchSettings() {}

  /** The server has new settings. */
  takeSettings() {
    this.fetchSettings()
  }

  /** The paired monitor has detected that the user has fallen asleep, or is awake. */
  hearSleeper(_sleeps: boolean, _pairing: Pairing) {}
}
