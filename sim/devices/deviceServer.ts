import { env } from '../../src/platform/config'
import type { DeviceAddress } from '../../src/platform/kit/tcpApi'
import type { Clock } from '../clock'
import type { Dialect } from '../dialect'
import { Refused } from '../faults'
import type { Pairing } from '../server/lampSettings'
import type { Server } from '../server/server'
import type { UploadedNight } from '../sleepers/night'
import type { PhoneEnd } from './commands'
import { asPromised } from './promises'

const NODES = 9100
const LOGIN_LIMIT = 30_000
/** How long the server waits for an offline device, in milliseconds. */
const DEVICE_TIMEOUT = 3000

const UNKNOWN = 1
const OFFLINE = 13
export const NOT_YOURS = 6

/** Each region has its own device server, with its own accounts. */
const regionOf = (ip: string) => (['CN', 'OTHER'] as const).find((region) => env.TCP_SERVER[region].IP === ip)

/** The device server's end of a phone's socket. */
export interface Connection extends PhoneEnd {
  readonly ip: string
  readonly port: number
  login?: { userId: number; channelCode: number }
  /** The devices whose push messages are sent here. */
  follows: Set<string>
}

/** A device as the device server needs it. */
interface Served {
  readonly deviceId: string
  readonly deviceType: number
  readonly online: boolean
  readonly state: { version: string }
  /** `server` is `undefined` for a device without Wi-Fi. */
  readonly model: { server?: string; twin?: string }
  forget(phone: PhoneEnd): void
  hearSleeper(sleeps: boolean, pairing: Pairing): void
}

/** Tells phones the node of a device, and relays commands and push messages there. */
export class DeviceServer {
  readonly connections = new Set<Connection>()
  private logins = 0

  constructor(
    private readonly world: { clock: Clock; dialect: Dialect; server: Server },
    private readonly devices: readonly Served[],
  ) {}

  /** Whether there is a server or a node at this address. */
  reachable(ip: string, port: number) {
    const region = regionOf(ip)
    return !!region && (port === env.TCP_SERVER[region].PORT || !!this.devices[port - NODES])
  }

  connect(connection: Connection) {
    this.connections.add(connection)
    this.world.clock.setTimeout(() => connection.login ?? this.close(connection), LOGIN_LIMIT)
  }

  /** Closes a socket, from either side. */
  close(connection: Connection) {
    if (!this.connections.delete(connection)) return
    for (const device of this.devices) if (device.model.server) device.forget(connection)
    connection.down()
  }

  /** Closes all sockets to the node of a device. */
  closeNode(device: Served) {
    for (const connection of this.connections) if (connection.port === this.port(device)) this.close(connection)
  }

  lookUp(address: DeviceAddress, { ip }: Connection) {
    return { ip, port: this.port(this.find(address)) }
  }

  logIn(connection: Connection, { userId, password }: { userId: number; password: string }) {
    const account = this.world.server.accounts.list.find((account) => account.userId === Number(userId))
    const known = account?.region === regionOf(connection.ip) && account?.password === password
    if (!account || !known) throw new Refused(UNKNOWN)
    connection.login = { userId: account.userId, channelCode: ++this.logins }
    return { channelCode: this.logins }
  }

  /** The device with this address. */
  device(connection: Connection, address: DeviceAddress) {
    if (!connection.login) throw new Refused(UNKNOWN)
    return this.find(address)
  }

  /** Sends a command to a device. For an offline device the command fails after the timeout. */
  relay<Answer>(connection: Connection, device: Served, work: () => Answer): Answer | Promise<Answer> {
    if (!this.mayUse(connection, device)) throw new Refused(NOT_YOURS)
    if (device.online) return work()
    return new Promise((_, refuse) => this.world.clock.setTimeout(() => refuse(new Refused(OFFLINE)), DEVICE_TIMEOUT))
  }

  /** Sends a push message. `name` is the registration whose callbacks get it. */
  push(device: Served, name: string, ...push: unknown[]) {
    const told = this.world.dialect.terse ? push.map((part) => asPromised(name, part)) : push
    for (const connection of this.listeners(device, name))
      if (this.mayUse(connection, device)) connection.hear(name, told)
  }

  /**
   * The sockets that get a device's push messages. A terse server sends them to all sockets of a user who follows the
   * device on one of them, except for the callback that is registered for one device.
   */
  private listeners({ deviceId }: Served, name: string) {
    const followers = [...this.connections].filter(({ follows }) => follows.has(deviceId))
    if (!this.world.dialect.terse || name === 'registerWorkModeCallback') return followers
    const users = new Set(followers.map(({ login }) => login?.userId))
    return [...this.connections].filter(({ login }) => login && users.has(login.userId))
  }

  private isUser({ login }: Connection, { deviceId }: Served) {
    return this.world.server.devices.bindings(deviceId).some(({ userId }) => userId === login?.userId)
  }

  /** A device that isn't bound accepts all users. */
  private mayUse(connection: Connection, device: Served) {
    return !this.world.server.devices.bindings(device.deviceId).length || this.isUser(connection, device)
  }

  /** A terse server answers this only to the device's users. */
  isOnline(connection: Connection, address: DeviceAddress) {
    const device = this.device(connection, address)
    if (this.world.dialect.terse && !this.isUser(connection, device)) throw new Refused(NOT_YOURS)
    return device.online
  }

  /** Sent to all followers, also before they have bound the device: the set-up waits for it. */
  tellOnline(device: Served, to: Iterable<Connection> = this.listeners(device, 'registerOnlineStatusCallback')) {
    for (const connection of to) {
      const status = { ...this.signatureOf(device, connection), onlineStatus: Number(device.online) }
      connection.hear('registerOnlineStatusCallback', [status])
    }
  }

  /**
   * The identity in an online status. A terse server gives the id only for monitors and only to their users, and the
   * kind to all others.
   */
  private signatureOf(device: Served, connection: Connection) {
    const { deviceId, deviceType, model } = device
    if (!this.world.dialect.terse) return { deviceId, deviceType }
    const isNamed = ['monitor', 'bed'].includes(model.twin ?? '') && this.isUser(connection, device)
    return isNamed ? { deviceId: Number(deviceId) } : { deviceType }
  }

  /** Tells a new follower that the device is online. A terse server does that only for users who haven't bound it. */
  tellFollower(device: Served, connection: Connection) {
    if (this.world.dialect.terse && this.isUser(connection, device)) return
    this.world.clock.setTimeout(() => this.tellOnline(device, [connection]), 100)
  }

  /** A device has connected. The server stores its version. */
  deviceConnected({ deviceId, state }: Served) {
    this.world.server.devices.tellVersion(deviceId, state.version)
  }

  /** The settings that phones have saved for a lamp. */
  settingsOf({ deviceId }: Served) {
    const { lamps } = this.world.server
    return { ...lamps.of(deviceId), alarms: lamps.alarmsOf(deviceId) }
  }

  /** Tells the user's sleep aid whether the user is asleep, if it works with this monitor. */
  tellSleepAid(monitor: Served, side: number, sleeps: boolean) {
    const { lamps, scenes } = this.world.server
    const userId = this.userOn(monitor, side)
    if (!userId || scenes.deviceInRole(userId, 'monitor') !== monitor.deviceId) return
    const aid = this.devices.find(
      ({ deviceId, online }) => online && deviceId === scenes.deviceInRole(userId, 'sleepAid'),
    )
    aid?.hearSleeper(sleeps, lamps.pairingOf(aid.deviceId))
  }

  /** The id of the user of this side. */
  userOn = ({ deviceId }: Served, side: number) => this.world.server.devices.userOn(deviceId, side)

  /** The user of this side unbinds the device on another phone. */
  release({ deviceId }: Served, side: number) {
    const { devices } = this.world.server
    const held = devices.onSide(deviceId, side)
    if (held) devices.drop(held)
  }

  /** Stores a night for the user of this side. Without a user it is dropped. */
  takeNight(device: Served, side: number, night: UploadedNight) {
    const userId = this.userOn(device, side)
    if (userId) this.world.server.nights.arrive(userId, night)
  }

  private find({ deviceId, deviceType }: DeviceAddress) {
    const device = this.devices.find((one) => one.deviceId === deviceId && one.deviceType === Number(deviceType))
    if (!device?.model.server) throw new Refused(UNKNOWN)
    return device
  }

  private port = (device: Served) => NODES + this.devices.indexOf(device)
}
