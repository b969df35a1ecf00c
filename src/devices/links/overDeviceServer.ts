import { effectScope, onScopeDispose, reactive, watch } from 'vue'
import { onForegroundChange } from '../../platform/bridge/phone'
import { type AnswerOf, ask, type KitFailure, kit, type Sent } from '../../platform/kit/kit'
import type { TcpApi } from '../../platform/kit/tcpApi'
import type { Result } from '../../platform/result'
import type { BoundDevice } from '../kinds/boundDevice'
import { useRoot } from '../store/root'
import type { DeviceLink } from './deviceLink'
import { connectNode, findNode, type Node } from './deviceServer'
import { followOnline } from './online'
import { visits } from './visits'

/** Milliseconds that a lost connection rests before it tries again. */
const PAUSE = 4000

export interface ServerLink<Api extends TcpApi> extends DeviceLink {
  /** Asks the device once. A connection that is down is brought up first. */
  ask<Name extends keyof Api>(name: Name, record: Sent<Api, Name>): Promise<Result<AnswerOf<Api, Name>, KitFailure>>
  /**
   * Begins as soon as the device is within reach, and anew each time that it comes back, as it has then forgotten who
   * listened. What `visit` answers ends it. Answers the undo.
   */
  whileConnected(visit: (client: Api) => () => void): () => void
}

/** The way to a device that the maker's device server relays. */
export function overDeviceServer<Api extends TcpApi>(device: BoundDevice): ServerLink<Api> {
  const store = useRoot()
  const shown = reactive({ connecting: false, online: false })
  const { begin, end, whileConnected } = visits<Api>()
  const ending = new AbortController()

  let wanted = false
  let node: Node | undefined
  let client: Api | undefined
  let look = async () => {}
  let stopHearing = () => {}
  let attempt: Promise<boolean> | undefined
  let pause: ReturnType<typeof setTimeout> | undefined

  /** The socket itself says so: the kit doesn't report each drop. */
  const isUp = () => Boolean(client?.socketClient.isConnected())

  function note(online: boolean) {
    shown.online = false
    end()
    if (!online || !client) return
    shown.online = true
    begin(client)
  }

  function hangUp() {
    clearTimeout(pause)
    stopHearing()
    const { socketClient } = client ?? {}
    client = undefined
    note(false)
    socketClient?.close()
  }

  function comeBack() {
    clearTimeout(pause)
    // The end of an evening without network is told.
    if (store.networkState) pause = setTimeout(connect, PAUSE)
  }

  function noteDrop() {
    hangUp()
    shown.connecting = true
    comeBack()
  }

  function follow(opened: Api) {
    client = opened
    client.deviceId = device.deviceId
    const { socketClient } = client
    const online = followOnline(client, device, note)
    const id = socketClient.onSocketState((up) => up || noteDrop())
    look = online.look
    stopHearing = () => {
      online.stop()
      socketClient.removeSocketStateListener(id)
      stopHearing = () => {}
    }
  }

  async function open(): Promise<boolean> {
    hangUp()
    node ??= await findNode(device)
    const opened = node && (await connectNode<Api>(node, device, ending.signal))
    if (opened?.ok) {
      follow(opened.data)
      return true
    }
    // The device may have moved to another node.
    node = undefined
    if (!opened?.refused && !ending.signal.aborted) comeBack()
    return false
  }

  async function bringUp() {
    shown.connecting = true
    if (isUp() || (await open())) await look()
    shown.connecting = false
    return shown.online
  }

  /** Whoever asks while the connection is being set up gets the same outcome. */
  async function connect(): Promise<boolean> {
    if (ending.signal.aborted) return false
    wanted = true
    if (shown.online && isUp()) return true
    attempt ??= bringUp().finally(() => {
      attempt = undefined
    })
    return attempt
  }

  const scope = effectScope(true)
  scope.run(() => {
    const lookAfter = (can: boolean) => can && wanted && connect()
    watch(() => store.networkState, lookAfter)
    // Nobody tells a sleeping page that its socket has gone.
    onScopeDispose(onForegroundChange(lookAfter))
  })

  return {
    get state() {
      if (!store.networkState) return 'cutOff'
      if (shown.online) return 'connected'
      return shown.connecting ? 'connecting' : 'offline'
    },
    connect,
    whileConnected,
    async ask(name, record) {
      if (!isUp()) await connect()
      return client ? ask(client, name, record) : { ok: false, code: kit().BLE_RET.status.fail }
    },
    end() {
      ending.abort()
      scope.stop()
      hangUp()
    },
  }
}
