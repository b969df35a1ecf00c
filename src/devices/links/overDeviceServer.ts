import { reactive } from 'vue'
import { keepTrying } from '../../platform/keepTrying'
import { ask } from '../../platform/kit/ask'
import { kit } from '../../platform/kit/kit'
import type { AnswerOf, KitFailure, NeededReader, Readers, Sent } from '../../platform/kit/operation'
import type { Node } from '../../platform/kit/sockets'
import type { TcpApi } from '../../platform/kit/tcpApi'
import type { Result } from '../../platform/result'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { CommandQueue } from './commandQueue'
import { ConnectionTasks } from './connectionTasks'
import { type DeviceLink, type LinkState, noteError } from './deviceLink'
import { connectNode, findNode } from './deviceServer'
import { followOnline } from './online'

/** Milliseconds between the loss of a connection and the next attempt. */
const PAUSE = 4000

/** The connection to a device over the maker's device server. */
export class ServerLink<Api extends TcpApi> implements DeviceLink {
  private readonly store = useRoot()
  private readonly shown = reactive({ connecting: false, online: false })
  private readonly tasks = new ConnectionTasks<Api>()
  /** Only for commands. The device server accepts all other requests at any time. */
  readonly queue = new CommandQueue()
  private readonly ending = new AbortController()

  /** Begins with the first call of `connect`. From then on a lost connection is restored automatically. */
  private trying: ReturnType<typeof keepTrying> | undefined
  /** The node that served the device last. */
  private node: Node | undefined
  private client: Api | undefined
  private onlineStatus: ReturnType<typeof followOnline> | undefined
  private attempt: Promise<boolean> | undefined
  private stopListening = () => {}

  constructor(
    private readonly device: BoundDevice,
    private readonly readers: Readers<Api>,
  ) {}

  get state(): LinkState {
    if (!this.store.networkState) return 'cutOff'
    if (this.shown.online) return 'connected'
    return this.shown.connecting ? 'connecting' : 'offline'
  }

  get lacksServer() {
    return !this.isUp
  }

  async connect(): Promise<boolean> {
    if (this.ending.signal.aborted) return false
    // `onReturn`: a page in the background isn't told that its socket was closed.
    this.trying ??= keepTrying(() => this.restore(), { pause: PAUSE, onReturn: true })
    if (!this.isThere) await this.trying.start()
    return this.shown.online
  }

  /** Sends a request. Connects first if necessary. */
  async ask<Name extends keyof Api>(
    name: Name,
    record: Sent<Api, Name>,
  ): Promise<Result<AnswerOf<Api, Name>, KitFailure>> {
    if (!this.isUp) await this.connect()
    const readers = [this.readers] as unknown as NeededReader<Api, Name>
    return this.client ? ask(this.client, name, record, ...readers) : { ok: false, code: kit().BLE_RET.status.fail }
  }

  /** The same as `ask`: over the device server no request waits for another. */
  askNow<Name extends keyof Api>(name: Name, record: Sent<Api, Name>) {
    return this.ask(name, record)
  }

  /**
   * Calls `start` each time that the device comes online, since it has forgotten its listeners then. When it goes
   * offline, the function that `start` has returned is called. Returns the function that ends this.
   */
  whileConnected(start: (client: Api) => () => void): () => void {
    return this.tasks.add(start)
  }

  end() {
    this.ending.abort()
    this.trying?.stop()
    this.disconnect()
  }

  /** Asks the socket itself, since the kit doesn't report every lost connection. */
  private get isUp() {
    return Boolean(this.client?.socketClient.isConnected())
  }

  private get isThere() {
    return this.shown.online && this.isUp
  }

  /**
   * Connects. All calls during one attempt get its outcome: true if no other one is needed, since the device server is
   * connected or has refused the user.
   */
  private async restore(): Promise<boolean> {
    if (this.isThere) return true
    this.attempt ??= this.establish().finally(() => {
      this.attempt = undefined
    })
    return this.attempt
  }

  private async establish(): Promise<boolean> {
    let isRefused = false
    this.shown.connecting = true
    try {
      isRefused = !this.isUp && (await this.open())
      // The device server is connected now, but the device itself may be offline.
      if (this.client) await this.onlineStatus?.check()
    } catch (error) {
      noteError(error)
    }
    this.shown.connecting = false
    return isRefused || this.isUp
  }

  /** Returns true if the server doesn't accept the user: another attempt would fail, too. */
  private async open(): Promise<boolean> {
    this.disconnect()
    this.node ??= await findNode(this.device)
    const opened = this.node && (await connectNode<Api>(this.node, this.device, this.ending.signal))
    if (opened?.ok) {
      this.follow(opened.data)
      return false
    }
    // The device may have moved to another node.
    this.node = undefined
    return Boolean(opened?.refused)
  }

  private follow(client: Api) {
    this.client = client
    client.deviceId = this.device.deviceId
    const { socketClient } = client
    const id = socketClient.onSocketState((up) => up || this.noteLoss())
    this.onlineStatus = followOnline(client, this.device, (online) => this.setOnline(online))
    this.stopListening = () => {
      socketClient.removeSocketStateListener(id)
      this.onlineStatus?.stop()
    }
  }

  private setOnline(online: boolean) {
    // First of all: what ends now must not send anything to a device that is offline.
    this.shown.online = false
    this.tasks.end()
    if (!online || !this.client) return
    this.shown.online = true
    this.tasks.begin(this.client)
  }

  private noteLoss() {
    this.disconnect()
    this.shown.connecting = true
    this.trying?.lose()
  }

  private disconnect() {
    this.stopListening()
    this.stopListening = () => {}
    const { socketClient } = this.client ?? {}
    this.client = undefined
    this.setOnline(false)
    socketClient?.close()
  }
}

export const overDeviceServer = <Api extends TcpApi>(device: BoundDevice, readers: Readers<Api>) =>
  new ServerLink<Api>(device, readers)

/** The public part of a `ServerLink`. A link to a kit object with more operations fits as well. */
export type ServerConnection<Api extends TcpApi> = Pick<ServerLink<Api>, keyof ServerLink<Api>>
