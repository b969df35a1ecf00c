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
/** How long the server waits for a device that is away. */
const PATIENCE = 3000

const UNKNOWN = 1
const AWAY = 13
export const NOT_YOURS = 6

/** Each region has a server of its own, with the accounts and devices of its users. */
const regionOf = (ip: string) => (['CN', 'OTHER'] as const).find((region) => env.TCP_SERVER[region].IP === ip)

/** The device server's end of a phone's socket. */
export interface Connection extends PhoneEnd {
  readonly ip: string
  readonly port: number
  login?: { userId: number; channelCode: number }
  /** The devices whose pushes go out here. */
  follows: Set<string>
}

/** A device as its server knows it. */
interface Served {
  readonly deviceId: string
  readonly deviceType: number
  readonly online: boolean
  readonly state: { version: string }
  /** How phones reach it over the server; nothing for a device that isn't one of its own. */
  readonly model: { server?: string; twin?: string }
  forget(phone: PhoneEnd): void
  hearSleeper(sleeps: boolean, pairing: Pairing): void
}

/** Leads a phone to the node that serves a device, and relays between the logins there and the devices. */
export class DeviceServer {
  readonly connections = new Set<Connection>()
  private logins = 0

  constructor(
    private readonly world: { clock: Clock; dialect: Dialect; server: Server },
    private readonly devices: readonly Served[],
  ) {}

  /** Whether somebody listens at this address. */
  reachable(ip: string, port: number) {
    const region = regionOf(ip)
    return !!region && (port === env.TCP_SERVER[region].PORT || !!this.devices[port - NODES])
  }

  connect(connection: Connection) {
    this.connections.add(connection)
    this.world.clock.setTimeout(() => connection.login ?? this.close(connection), LOGIN_LIMIT)
  }

  /** The socket breaks off, whoever ended it. */
  close(connection: Connection) {
    if (!this.connections.delete(connection)) return
    for (const device of this.devices) device.forget(connection)
    connection.down()
  }

  /** The node that serves a device breaks off all its sockets. */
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

  /** The device that is meant. */
  device(connection: Connection, address: DeviceAddress) {
    if (!connection.login) throw new Refused(UNKNOWN)
    return this.find(address)
  }

  /** Passes a command on. Nobody answers for a device that is away, until the server gives up. */
  relay<Answer>(connection: Connection, device: Served, work: () => Answer): Answer | Promise<Answer> {
    if (!this.mayUse(connection, device)) throw new Refused(NOT_YOURS)
    if (device.online) return work()
    return new Promise((_, refuse) => this.world.clock.setTimeout(() => refuse(new Refused(AWAY)), PATIENCE))
  }

  /** `name` is the registration that hears it. */
  push(device: Served, name: string, ...push: unknown[]) {
    const told = this.world.dialect.terse ? push.map((part) => asPromised(name, part)) : push
    for (const connection of this.listeners(device, name))
      if (this.mayUse(connection, device)) connection.hear(name, told)
  }

  /**
   * Who hears what a device tells. A terse server tells all sockets of a user what one of them wants to hear; only what was
   * registered for one device doesn't go astray.
   */
  private listeners({ deviceId }: Served, name: string) {
    const followers = [...this.connections].filter(({ follows }) => follows.has(deviceId))
    if (!this.world.dialect.terse || name === 'registerWorkModeCallback') return followers
    const users = new Set(followers.map(({ login }) => login?.userId))
    return [...this.connections].filter(({ login }) => login && users.has(login.userId))
  }

  private isUser({ login }: Connection, { deviceId }: Served) {
    return this.world.server.devices.holdings(deviceId).some(({ userId }) => userId === login?.userId)
  }

  /** A device that nobody has bound answers everybody. */
  private mayUse(connection: Connection, device: Served) {
    return !this.world.server.devices.holdings(device.deviceId).length || this.isUser(connection, device)
  }

  /** Surely it answers this only to the device's users. */
  isOnline(connection: Connection, address: DeviceAddress) {
    const device = this.device(connection, address)
    if (this.world.dialect.terse && !this.isUser(connection, device)) throw new Refused(NOT_YOURS)
    return device.online
  }

  /** Whoever binds a device waits for this, so it is told before they have a right to the rest. */
  tellOnline(device: Served, to: Iterable<Connection> = this.listeners(device, 'registerOnlineStatusCallback')) {
    for (const connection of to) {
      const status = { ...this.signatureOf(device, connection), onlineStatus: Number(device.online) }
      connection.hear('registerOnlineStatusCallback', [status])
    }
  }

  /** Who has come or gone. Surely it names a monitor to its users, and in all other cases the kind. */
  private signatureOf(device: Served, connection: Connection) {
    const { deviceId, deviceType, model } = device
    if (!this.world.dialect.terse) return { deviceId, deviceType }
    const isNamed = ['monitor', 'bed'].includes(model.twin ?? '') && this.isUser(connection, device)
    return isNamed ? { deviceId: Number(deviceId) } : { deviceType }
  }

  /** A phone that begins to follow a device hears once that it is online, soon after the answer; surely if that is new. */
  welcome(device: Served, connection: Connection) {
    if (this.world.dialect.terse && this.isUser(connection, device)) return
    this.world.clock.setTimeout(() => this.tellOnline(device, [connection]), 100)
  }

  /** The device is back, with its version. */
  greet({ deviceId, state }: Served) {
    this.world.server.devices.tellVersion(deviceId, state.version)
  }

  /** What phones have set for a lamp. */
  settingsOf({ deviceId }: Served) {
    const { lamps } = this.world.server
    return { ...lamps.of(deviceId), alarms: lamps.alarmsOf(deviceId) }
  }

  /** Whoever sleeps on this side may have a sleep aid that works with their monitor. */
  tellSleepAid(monitor: Served, side: number, sleeps: boolean) {
    const { lamps, scenes } = this.world.server
    const userId = this.holder(monitor, side)
    if (!userId || scenes.holderOf(userId, 'monitor') !== monitor.deviceId) return
    const aid = this.devices.find(({ deviceId, online }) => online && deviceId === scenes.holderOf(userId, 'sleepAid'))
    aid?.hearSleeper(sleeps, lamps.pairingOf(aid.deviceId))
  }

  /** Who sleeps on this side. */
  holder = ({ deviceId }: Served, side: number) => this.world.server.devices.holder(deviceId, side)

  /** Whoever sleeps on this side unbinds the device, on a phone of their own. */
  release({ deviceId }: Served, side: number) {
    const { devices } = this.world.server
    const held = devices.onSide(deviceId, side)
    if (held) devices.drop(held)
  }

  /** The night of somebody whom the server doesn't know is nobody's. */
  takeNight(device: Served, side: number, night: UploadedNight) {
    const userId = this.holder(device, side)
    if (userId) this.world.server.nights.arrive(userId, night)
  }

  private find({ deviceId, deviceType }: DeviceAddress) {
    const device = this.devices.find((one) => one.deviceId === deviceId && one.deviceType === Number(deviceType))
    if (!device?.model.server) throw new Refused(UNKNOWN)
    return device
  }

  private port = (device: Served) => NODES + this.devices.indexOf(device)
}
