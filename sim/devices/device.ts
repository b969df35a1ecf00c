import type { Clock } from '../clock'
import type { Dialect } from '../dialect'
import { Refused } from '../faults'
import { type Identity, type Model, modelOf } from '../models'
import type { Pairing } from '../server/lampSettings'
import { BroughtFirmware, type BroughtState, nothingBrought } from './brought'
import type { PhoneEnd, PushesOf } from './commands'
import type { DeviceServer } from './deviceServer'
import { fieldsOf } from './fields'
import { Firmware, type FirmwareState, noUpdate } from './firmware'
import { Radio } from './radio'
import { type Sent, withoutSecrets } from './sent'
import { type Network, noWifi, Wifi, type WifiState, wifiAtHome } from './wifi'

/** The code of a device that is updating, or can't now. */
export const BUSY = 5

/** All that it still hears while a phone brings it a firmware. */
const WHILE_BROUGHT = /^(get|sendUp)/

/** What every device is and holds, as plain data. A twin adds its own. */
export interface DeviceState extends Identity {
  /** Plugged in, or switched on. */
  powered: boolean
  /** Near enough to the phone for Bluetooth. */
  inRange: boolean
  /** The phone is carried out of the room with the next night or piece of firmware that went between them. */
  losesPhone: boolean
  /** Percent; without meaning for a device on the mains. */
  battery: number
  wifi: WifiState
  firmware: FirmwareState
  brought: BroughtState
}

/** It has stood in the user's home for a while. */
export const newDevice = (identity: Identity, { server }: Model): DeviceState => ({
  ...identity,
  powered: true,
  inRange: true,
  losesPhone: false,
  battery: 100,
  wifi: server ? wifiAtHome() : noWifi(),
  firmware: noUpdate(),
  brought: nothingBrought(),
})

/** What a device finds around it. */
export interface Home {
  clock: Clock
  /** In which form it answers. */
  dialect: Dialect
  server: DeviceServer
  networks: readonly Network[]
}

/**
 * Any device. Its row in the table of models says how phones reach it: nearby, over the device server, or both ways. By
 * itself it only stands there; what it does beyond that is its twin's, which extends this and names the interface by which
 * the app speaks to it.
 */
export class Device<State extends DeviceState = DeviceState, Api = object> {
  readonly model: Model
  readonly radio: Radio
  readonly wifi: Wifi
  readonly firmware: Firmware
  readonly brought: BroughtFirmware
  /** What phones sent, oldest first. */
  readonly sent: Sent[] = []

  constructor(
    protected readonly home: Home,
    readonly state: State,
  ) {
    const { clock, networks } = home
    this.model = modelOf(state.deviceType) as Model
    this.radio = new Radio(
      state,
      () => !!this.model.bluetooth && this.state.powered && this.state.inRange && !state.brought.away,
      (phone) => {
        this.brought.linkLost()
        this.forget(phone)
      },
    )
    this.wifi = new Wifi(clock, state.wifi, networks, this)
    this.firmware = new Firmware(clock, state.firmware, this)
    this.brought = new BroughtFirmware(clock, state.brought, this)
  }

  get deviceId() {
    return this.state.deviceId
  }

  get deviceType() {
    return this.state.deviceType
  }

  /** Further ones of a kind are told apart by their numbers. */
  get name() {
    const { name, serial } = this.model
    return this.state.deviceName === serial ? name : `${name} ${this.state.deviceName}`
  }

  /** The network that it opens until it knows its home. */
  get ownNetwork() {
    const { opens } = this.model
    if (!opens || !this.state.powered || this.state.wifi.network) return undefined
    return { ...opens, ssid: opens.name + this.deviceId.slice(0, 2) + this.deviceId.slice(-2) }
  }

  /** It says only what it must. */
  get terse() {
    return this.home.dialect.terse
  }

  /** What it has none of it may pass over in silence. */
  listed<Entry>(entries: Entry[]): Entry[] {
    return this.terse && !entries.length ? (undefined as never) : entries
  }

  get online() {
    return this.wifi.online
  }

  /** Goes on where the world stopped. */
  wake() {
    this.wifi.wake()
    this.firmware.wake()
    this.brought.wake()
  }

  pullPlug() {
    this.state.powered = false
    this.radio.drop()
    this.firmware.stop()
    this.brought.powerLost()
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

  /** One of many that go between it and the phone. */
  pieceWent() {
    if (!this.state.losesPhone) return
    this.state.losesPhone = false
    this.carry(false)
  }

  /** A command arrives, from a login at the device server or over Bluetooth. */
  receive(operation: string, record: object, by?: number) {
    this.sent.push({ at: this.home.clock.now(), by, operation, record: withoutSecrets(record) })
    const isBusy = this.firmware.running || (this.brought.running && !WHILE_BROUGHT.test(operation))
    if (isBusy) throw new Refused(BUSY)
    for (const field of fieldsOf(this.model, operation)) Reflect.get(record, field)
  }

  /** Tells every phone that listens, wherever it is. */
  tell<Name extends keyof PushesOf<Api> & string>(name: Name, ...push: Extract<PushesOf<Api>[Name], unknown[]>) {
    this.radio.tell(name, push)
    this.home.server.push(this, name, ...(push as unknown[]))
  }

  /** A phone's socket or link is gone, and with it what it wanted to hear. */
  forget(_phone: PhoneEnd) {}

  /** The node that serves it breaks off all its sockets. */
  breakConnection() {
    this.home.server.closeNode(this)
  }

  /** It fetches this version by itself. */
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
    this.home.server.greet(this)
    this.fetchSettings()
  }

  /** Phones may have set something at the server that is meant for it. */
  fetchSettings() {}

  /** The server has something new for it. */
  takeSettings() {
    this.fetchSettings()
  }

  /** The monitor that works with it has noticed that somebody sleeps, or stirs. */
  hearSleeper(_sleeps: boolean, _pairing: Pairing) {}
}
