import { kit } from '../../platform/kit/kit'
import type { SocketClient } from '../../platform/kit/sockets'
import type { TcpApi } from '../../platform/kit/tcpApi'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import { findNode, openAndLogIn } from './deviceServer'

/** Milliseconds that a lost link rests before it tries again. */
const PAUSE = 4000

type Hear = (up: boolean) => void

/** The one connection over which all devices of a kind are reached. It comes back by itself after a drop. */
export class Link {
  private client: Promise<TcpApi | undefined> | undefined
  private socket: SocketClient | undefined
  /** Open and logged in. */
  private up = false
  private attempt: Promise<boolean> | undefined
  private ending = new AbortController()
  private pause: ReturnType<typeof setTimeout> | undefined
  private readonly followers = new Set<Hear>()

  /** Opens nothing. Whoever asks while the device's node is looked up gets the same client. */
  getClient(device: BoundDevice): Promise<TcpApi | undefined> {
    this.client ??= this.findClient(device)
    return this.client
  }

  /** Whoever asks while the link is being set up gets the same outcome. */
  connect(device: BoundDevice, force = false): Promise<boolean> {
    if (this.up && !force) return Promise.resolve(true)
    this.attempt ??= this.bringUp(device, force)
    return this.attempt
  }

  follow(hear: Hear): () => void {
    this.followers.add(hear)
    return () => this.followers.delete(hear)
  }

  /** Ends the link and all that was still to come: logins, reconnections and news. */
  end() {
    this.ending.abort()
    this.ending = new AbortController()
    this.attempt = undefined
    this.hangUp()
    this.followers.clear()
  }

  private async findClient(device: BoundDevice) {
    const { tcpApi } = getDeviceConfig(device.deviceType)
    if (!tcpApi) return undefined
    const node = await findNode(device)
    if (!node) {
      this.client = undefined
      return undefined
    }
    this.socket = new (kit().SocketClient)(node.ip, node.port)
    this.socket.onSocketState((open) => {
      // A link that isn't up was closed by the page, or an attempt is under way and finds out by itself.
      if (open || !this.up) return
      this.change(false)
      this.comeBack(device)
    })
    // Classes that serve several kinds want to know which.
    return new (kit()[tcpApi])(this.socket, device.deviceType)
  }

  private async bringUp(device: BoundDevice, force: boolean): Promise<boolean> {
    const { signal } = this.ending
    clearTimeout(this.pause)
    this.up = false
    const client = await this.getClient(device)
    const outcome = client ? await openAndLogIn(client.socketClient, device.deviceType, force, signal) : 'lost'
    if (signal.aborted) {
      // The socket may have opened after all.
      if (!this.attempt) this.hangUp()
      return false
    }
    this.attempt = undefined
    if (outcome === 'refused') this.hangUp()
    else this.change(outcome === 'up')
    // An evening without network is longer than one attempt.
    if (outcome === 'lost' && this.followers.size) this.comeBack(device)
    return this.up
  }

  private comeBack(device: BoundDevice) {
    clearTimeout(this.pause)
    this.pause = setTimeout(() => this.connect(device), PAUSE)
  }

  /** The page closes the socket itself: nothing is to come back. */
  private hangUp() {
    clearTimeout(this.pause)
    this.change(false)
    if (!this.socket) return
    this.socket.close()
    this.socket.channelCode = undefined
  }

  private change(up: boolean) {
    this.up = up
    for (const hear of this.followers) hear(up)
  }
}
