import type { Clock } from '../clock'
import { Refused } from '../faults'
import type { Connection, DeviceServer } from './deviceServer'
import { Firmware, type FirmwareState } from './firmware'
import { Radio, type RadioIdentity } from './radio'
import { type Sent, withoutSecrets } from './sent'
import { type Network, Wifi, type WifiState } from './wifi'

/** The code of a device that is updating, or can't now. */
export const BUSY = 5

export interface Identity extends RadioIdentity {
  deviceType: number
  deviceId: string
  /** "1.50" */
  version: string
}

export interface WifiDeviceState extends Identity {
  powered: boolean
  /** Near enough to the phone for Bluetooth. */
  inRange: boolean
  wifi: WifiState
  firmware: FirmwareState
}

/** A device that phones reach over the device server. Most are set up over Bluetooth. */
export abstract class WifiDevice<State extends WifiDeviceState = WifiDeviceState> {
  readonly wifi: Wifi
  readonly firmware: Firmware
  readonly radio: Radio
  /** What phones sent, oldest first. */
  readonly sent: Sent[] = []

  constructor(
    protected readonly clock: Clock,
    readonly server: DeviceServer,
    readonly state: State,
    networks: readonly Network[],
  ) {
    this.wifi = new Wifi(clock, state.wifi, networks, this)
    this.firmware = new Firmware(clock, state.firmware, this)
    this.radio = new Radio(state, state)
  }

  get deviceId() {
    return this.state.deviceId
  }

  get deviceType() {
    return this.state.deviceType
  }

  get online() {
    return this.wifi.online
  }

  /** Goes on where the world stopped. */
  wake() {
    this.wifi.wake()
    this.firmware.wake()
  }

  pullPlug() {
    this.state.powered = false
    this.radio.drop()
    this.firmware.stop()
    this.wifi.leave()
  }

  plugIn() {
    this.state.powered = true
    this.wifi.start()
  }

  carry(inRange: boolean) {
    this.state.inRange = inRange
    if (!inRange) this.radio.drop()
  }

  /** A command arrives, from a login at the device server or over Bluetooth. */
  receive(operation: string, record: object, by?: number) {
    this.sent.push({ at: this.clock.now(), by, operation, record: withoutSecrets(record) })
    if (this.firmware.running) throw new Refused(BUSY)
  }

  abstract forget(connection: Connection): void

  tellUpdate(updateStatus: number, progress: number) {
    const { deviceId, deviceType } = this
    this.server.push(this, 'registerUpdateCallback', { deviceId, deviceType, updateStatus, progress })
  }

  restart(version: string) {
    this.state.version = version
    this.wifi.leave()
    this.wifi.start(12_000)
  }

  networkJoined() {}

  onlineChanged() {
    this.server.tellOnline(this)
    if (this.online) this.server.greet(this)
  }
}
