import { effectScope, onScopeDispose, reactive, watch } from 'vue'
import { onForegroundChange } from '../../platform/bridge/phone'
import { ask, kit } from '../../platform/kit/kit'
import type { AnswerOf, KitFailure, Readers, Reading, Sent } from '../../platform/kit/operation'
import type { Node } from '../../platform/kit/sockets'
import type { TcpApi } from '../../platform/kit/tcpApi'
import type { Result } from '../../platform/result'
import type { BoundDevice } from '../kinds/boundDevice'
import { useRoot } from '../store/root'
import { CommandQueue } from './commandQueue'
import type { DeviceLink, LinkState } from './deviceLink'
import { connectNode, findNode } from './deviceServer'
import { followOnline } from './online'
import { Visits } from './visits'

/** Milliseconds that a lost connection rests before it tries again. */
const PAUSE = 4000

/** The way to a device that the maker's device server relays. */
export class ServerLink<Api extends TcpApi> implements DeviceLink {
  private readonly store = useRoot()
  private readonly shown = reactive({ connecting: false, online: false })
  private readonly visits = new Visits<Api>()
  /** For commands. The device server takes questions at any time. */
  readonly queue = new CommandQueue()
  private readonly ending = new AbortController()
  private readonly scope = effectScope(true)

  /** Somebody has asked for it; from then on it comes back by itself. */
  private wanted = false
  /** Where the device was found last. */
  private node: Node | undefined
  private client: Api | undefined
  private online: ReturnType<typeof followOnline> | undefined
  private attempt: Promise<boolean> | undefined
  private pause: ReturnType<typeof setTimeout> | undefined
  private stopHearing = () => {}

  constructor(
    private readonly device: BoundDevice,
    private readonly readers: Readers<Api>,
  ) {
    const lookAfter = (can: boolean) => can && this.wanted && this.connect()
    this.scope.run(() => {
      watch(() => this.store.networkState, lookAfter)
      // Nobody tells a sleeping page that its socket has gone.
      onScopeDispose(onForegroundChange(lookAfter))
    })
  }

  get state(): LinkState {
    if (!this.store.networkState) return 'cutOff'
    if (this.shown.online) return 'connected'
    return this.shown.connecting ? 'connecting' : 'offline'
  }

  /** Whoever asks while the connection is being set up gets the same outcome. */
  async connect(): Promise<boolean> {
    if (this.ending.signal.aborted) return false
    if (this.shown.online && this.isUp) return true
    this.attempt ??= this.bringUp().finally(() => {
      this.attempt = undefined
    })
    return this.attempt
  }

  /** Asks the device once. A connection that is down is brought up first. */
  async ask<Name extends keyof Api>(
    name: Name,
    record: Sent<Api, Name>,
  ): Promise<Result<AnswerOf<Api, Name>, KitFailure>> {
    if (!this.isUp) await this.connect()
    const reading = [this.readers] as unknown as Reading<Api, Name>
    return this.client ? ask(this.client, name, record, ...reading) : { ok: false, code: kit().BLE_RET.status.fail }
  }

  /** No command waits for another here, whatever it is. */
  askNow<Name extends keyof Api>(name: Name, record: Sent<Api, Name>) {
    return this.ask(name, record)
  }

  /**
   * Begins as soon as the device is within reach, and anew each time that it comes back, for then it has forgotten who
   * listened. What `visit` answers ends it. Answers the undo.
   */
  whileConnected(visit: (client: Api) => () => void): () => void {
    return this.visits.plan(visit)
  }

  end() {
    this.ending.abort()
    this.scope.stop()
    this.hangUp()
  }

  /** The socket itself says so: the kit doesn't report each drop. */
  private get isUp() {
    return Boolean(this.client?.socketClient.isConnected())
  }

  private async bringUp(): Promise<boolean> {
    this.wanted = this.shown.connecting = true
    if (this.isUp || (await this.open())) await this.online?.look()
    this.shown.connecting = false
    return this.shown.online
  }

  private async open(): Promise<boolean> {
    this.hangUp()
    this.node ??= await findNode(this.device)
    const opened = this.node && (await connectNode<Api>(this.node, this.device, this.ending.signal))
    if (opened?.ok) {
      this.follow(opened.data)
      return true
    }
    // The device may have moved to another node.
    this.node = undefined
    if (!opened?.refused && !this.ending.signal.aborted) this.comeBack()
    return false
  }

  private follow(client: Api) {
    this.client = client
    client.deviceId = this.device.deviceId
    const { socketClient } = client
    const id = socketClient.onSocketState((up) => up || this.noteDrop())
    this.online = followOnline(client, this.device, (online) => this.note(online))
    this.stopHearing = () => {
      socketClient.removeSocketStateListener(id)
      this.online?.stop()
    }
  }

  private note(online: boolean) {
    // Whoever leaves now must not speak to a device that is away.
    this.shown.online = false
    this.visits.end()
    if (!online || !this.client) return
    this.shown.online = true
    this.visits.begin(this.client)
  }

  private noteDrop() {
    this.hangUp()
    this.shown.connecting = true
    this.comeBack()
  }

  private comeBack() {
    clearTimeout(this.pause)
    // The end of an evening without network is told.
    if (this.store.networkState) this.pause = setTimeout(() => this.connect(), PAUSE)
  }

  private hangUp() {
    clearTimeout(this.pause)
    this.stopHearing()
    this.stopHearing = () => {}
    const { socketClient } = this.client ?? {}
    this.client = undefined
    this.note(false)
    socketClient?.close()
  }
}

export const overDeviceServer = <Api extends TcpApi>(device: BoundDevice, readers: Readers<Api>) =>
  new ServerLink<Api>(device, readers)
