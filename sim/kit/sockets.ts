import type { SocketClient, SocketClientApi2, TallorCommonWAN } from '../../src/platform/kit/sockets'
import type { PhoneEnd } from '../devices/commands'
import type { Device } from '../devices/device'
import type { Connection } from '../devices/deviceServer'
import { Refused } from '../faults'
import type { Listeners } from '../listeners'
import { BLE_RET, type KitPage, noAnswer } from './page'

/** The device whose own network the phone is in, if it is in one: the socket ends there. */
interface PhoneConnection extends Connection {
  host?: Device
}

/** The phone's end of a connection. After closing it can be opened again. */
class PhoneSocket {
  connection: PhoneConnection | undefined
  /** Listeners for push messages of the device server, one for each kit object on this socket. */
  readonly hears: PhoneEnd['hear'][] = []
  readonly onSocketState
  readonly removeSocketStateListener
  private readonly states: Listeners<[up: boolean]>

  constructor(
    private readonly page: KitPage,
    private readonly ip: string,
    private readonly port: number,
  ) {
    this.states = page.listeners()
    this.onSocketState = this.states.add
    this.removeSocketStateListener = this.states.remove
  }

  open: SocketClient['open'] = (timeout, force, answer) => {
    if (force) this.disconnect()
    const handler = (code: number) => {
      if (code === BLE_RET.status.suc && !this.connection) this.connect()
      answer(code === BLE_RET.status.suc)
    }
    this.page.call('socketClient.open', { timeout, handler }, () => this.reach())
  }

  close = () => {
    if (!this.connection) return
    this.disconnect()
    this.states.tell(false)
  }

  isConnected = () => !!this.connection

  /** Whether this socket leads to a lamp in the phone's Wi-Fi network, and not to the device server. */
  private get isOnHomeNetwork() {
    return this.page.world.devices.all.some(({ model }) => model.home?.ip === this.ip)
  }

  private reach() {
    const { phone, devices } = this.page.world
    if (!phone.switches.network) throw new Refused(BLE_RET.status.fail)
    const { ip, port } = phone.host?.model.opens ?? {}
    if (this.isOnHomeNetwork) return
    const isThere = phone.host ? ip === this.ip && port === this.port : devices.server.reachable(this.ip, this.port)
    if (!isThere) return noAnswer()
  }

  private connect() {
    const { host } = this.page.world.phone
    const connection: PhoneConnection = {
      host,
      ip: this.ip,
      port: this.port,
      follows: new Set(),
      hear: (name, push) => {
        for (const hear of this.hears) hear(name, push)
      },
      down: () => this.connection === connection && this.close(),
    }
    this.connection = connection
    this.page.connections.add(connection)
    if (!host && !this.isOnHomeNetwork) this.page.world.devices.server.connect(connection)
    this.states.tell(true)
  }

  private disconnect() {
    const { connection } = this
    if (!connection) return
    this.connection = undefined
    this.page.connections.delete(connection)
    this.page.world.devices.server.close(connection)
  }
}

const END = Symbol('end')
/** The hidden part of a page's socket. */
export const endOf = (socket: SocketClient) => (socket as SocketClient & { [END]: PhoneSocket })[END]

export function socketClient(page: KitPage, ip = '', port = 0): SocketClient {
  const end = new PhoneSocket(page, ip, port)
  const { open, close, isConnected, onSocketState, removeSocketStateListener } = end
  const onNetworkState = (hear: (reachable: boolean) => void) => void page.network.add(hear)
  const members = { open, close, isConnected, onSocketState, removeSocketStateListener, onNetworkState }
  return Object.assign({ ip, port, channelCode: undefined, ...members }, { [END]: end })
}

/**
 * Sends a request over a socket. When the socket is closed the call fails. When it closes meanwhile no answer arrives.
 */
export function callOver<Sent extends object, Answer>(
  page: KitPage,
  socket: SocketClient,
  name: string,
  record: Parameters<typeof page.call<Sent, Answer>>[1],
  work: (sent: Sent, connection: PhoneConnection) => Answer | Promise<Answer>,
  device?: Device,
) {
  const end = endOf(socket)
  const { connection } = end
  const ask = (sent: Sent) => {
    if (!connection) throw new Refused(BLE_RET.status.fail)
    return work(sent, connection)
  }
  page.call(name, record, ask, { arrives: () => end.connection === connection, device })
}

export const lookUp = (page: KitPage, socketClient: SocketClient): SocketClientApi2 => ({
  getIP: (record) =>
    callOver(page, socketClient, 'socketClientApi2.getIP', record, (sent, connection) =>
      page.world.devices.server.lookUp(sent, connection),
    ),
})

/** The real kit may give the login's data as the third argument instead of the second. */
export const login = (page: KitPage, socketClient: SocketClient): TallorCommonWAN => ({
  loginByUser({ handler, ...sent }) {
    const answer = (code: number, login: unknown) =>
      page.world.dialect.terse ? handler(code, {}, login) : handler(code, login)
    const record = { ...sent, handler: answer }
    callOver(page, socketClient, 'tallorCommonWAN.loginByUser', record, (sent, connection) =>
      page.world.devices.server.logIn(connection, sent),
    )
  },
})
