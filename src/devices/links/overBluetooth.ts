import { effectScope, onScopeDispose, reactive, watch } from 'vue'
import { onForegroundChange } from '../../platform/bridge/phone'
import { keepTrying } from '../../platform/keepTrying'
import { ask, exchange, kindServedBy } from '../../platform/kit/ask'
import { hasConnected, isUp, softwareVersion } from '../../platform/kit/bluetoothAnswers'
import {
  type BluetoothApi,
  type BluetoothDeviceInfo,
  type DeviceInfoApi,
  type FoundDevice,
  type InfoCall,
  info as infoReaders,
} from '../../platform/kit/bluetoothApi'
import type { MessageSize } from '../../platform/kit/firmware'
import { kit } from '../../platform/kit/kit'
import type { AnswerOf, KitFailure, NeededReader, Readers, Sent } from '../../platform/kit/operation'
import type { Result } from '../../platform/result'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { beginMoment } from '../../platform/time/moment'
import { useRoot } from '../../store/root'
import { noteVersion } from '../deviceVersion'
import { getDeviceConfig } from '../kinds/registry'
import { CommandQueue } from './commandQueue'
import { ConnectionTasks } from './connectionTasks'
import { type DeviceLink, type LinkState, noteError } from './deviceLink'
import { findNearby, startBluetooth } from './search'

/** Milliseconds after which a device that isn't found counts as out of reach. */
const SEARCH = { monitor: 10_000, sleepAid: 6000 }
const CONNECT = 10_000
/** Milliseconds after which the kit's own answer is lost. */
const MARGIN = 1000
/** Milliseconds that a device needs after connecting before it answers requests, and between two tries. */
const SETTLES = 500
/** Milliseconds in which it has to tell its info, at each of the tries. */
const READING = 3000

/** How a family communicates over Bluetooth. */
interface BluetoothProtocol<Api extends BluetoothApi> {
  /** The kit's object for the family. It holds one connection at a time. */
  api: () => Api
  readers: Readers<Api>
  /** The operation that returns the device's info. */
  infoCall: InfoCall & keyof Api
  /** Whether a nearby device is this one. */
  matches: (found: FoundDevice) => boolean
  /** Tells the device its user and the time. Until then it may refuse other requests. */
  logIn: (api: Api, info: BluetoothDeviceInfo) => Promise<boolean>
  /** Without its user the device is of no use, so it doesn't stay connected. */
  needsUser?: boolean
}

/** The link that uses each kit object. A second device of the same family takes the object over. */
const owners = new Map<BluetoothApi, { release(): void }>()

/** The connection may be lost already, so that there is nothing to close. */
function close(api: BluetoothApi) {
  try {
    api.closeConnection()
  } catch (error) {
    noteError(error)
  }
}

/** The connection to a device over Bluetooth. */
export class BluetoothLink<Api extends BluetoothApi> implements DeviceLink {
  private readonly store = useRoot()
  private readonly shown = reactive({ connecting: false, connected: false })
  private readonly tasks = new ConnectionTasks<Api>()
  readonly queue = new CommandQueue()
  private readonly scope = effectScope(true)

  private ended = false
  private wanted = false
  /** Cancels the running attempt by ending its search. The later steps fail by themselves without a connection. */
  private canceller = new AbortController()
  private attempt: Promise<boolean> | undefined
  /**
   * The user has left the app or come back during the attempt. On a locked phone timers stand still, and answers may be
   * lost.
   */
  private isInterrupted = false
  private stopListening = () => {}
  /** A device that refuses its user stays connected, and is told the user again, also before each command. */
  private loggingIn: ReturnType<typeof keepTrying> | undefined

  constructor(
    readonly device: BoundDevice,
    private readonly protocol: BluetoothProtocol<Api>,
    /** The Bluetooth address, if a search has just found the device. */
    private address?: string,
  ) {
    this.scope.run(() => {
      watch(
        () => this.store.bleEnable,
        (on) => (on ? this.reconnect() : this.noteLoss()),
      )
      onScopeDispose(
        onForegroundChange((isHere) => {
          this.isInterrupted = true
          if (isHere) this.noteMissedLoss()
        }),
      )
    })
  }

  get state(): LinkState {
    if (!this.store.bleEnable) return 'bluetoothOff'
    if (this.shown.connected) return 'connected'
    return this.shown.connecting ? 'connecting' : 'offline'
  }

  /** All calls during one attempt get its outcome. */
  async connect(): Promise<boolean> {
    if (this.ended) return false
    this.wanted = true
    if (this.isUp) {
      this.loggingIn?.start()
      return true
    }
    if (!this.store.bleEnable) return false
    this.noteMissedLoss()
    // `noteLoss` has cancelled the running attempt: it will fail, and then a new one begins. Or the device restarts:
    // then the running attempt is that of `restart`, which has only cancelled an earlier one. It may succeed.
    if (this.canceller.signal.aborted && this.attempt) return (await this.attempt) || this.connect()
    this.attempt ??= this.establish().finally(() => {
      this.attempt = undefined
    })
    return this.attempt
  }

  /** The device is restarting: reconnects after this time. Until then all calls of `connect` wait for that. */
  restart(milliseconds: number): Promise<boolean> {
    this.noteLoss()
    this.shown.connecting = true
    this.attempt = new Promise((resolve) => setTimeout(resolve, milliseconds))
      .then(() => {
        this.disconnect()
        // If another device has taken over the kit object meanwhile, `release` has set `wanted` to false.
        this.shown.connecting = this.wanted
        return this.wanted && this.establish()
      })
      .finally(() => {
        this.attempt = undefined
      })
    return this.attempt
  }

  /**
   * Sends a request once all earlier commands are done. Connects first if necessary: all requests that wait for the
   * connection fail together if it fails.
   */
  ask<Name extends keyof Api>(name: Name, record: Sent<Api, Name>) {
    const found = this.connect()
    return this.queue.afterCommands(async () =>
      (await found) ? this.askNow(name, record) : ({ ok: false, code: kit().BLE_RET.status.fail } as const),
    )
  }

  /**
   * Sends a request past the queue: for a step of the command that is running. It connects again if necessary, but
   * doesn't send a step for which it is too late then.
   */
  async askNow<Name extends keyof Api>(
    name: Name,
    record: Sent<Api, Name>,
  ): Promise<Result<AnswerOf<Api, Name>, KitFailure>> {
    const isInTime = beginMoment()
    if (!this.isUp && !((await this.connect()) && isInTime())) return { ok: false, code: kit().BLE_RET.status.fail }
    const readers = [this.protocol.readers] as unknown as NeededReader<Api, Name>
    return ask(this.protocol.api(), name, record, ...readers)
  }

  /**
   * Calls `start` whenever the device has connected, and what it returned when the connection ends. Returns the undo.
   */
  whileConnected(start: (api: Api) => () => void): () => void {
    return this.tasks.add(start)
  }

  end() {
    this.ended = true
    this.wanted = false
    this.scope.stop()
    this.disconnect()
  }

  /** Another device of the family takes over the kit object. This one doesn't reconnect by itself. */
  release() {
    this.wanted = false
    this.noteLoss()
  }

  /** The connection was lost, or Bluetooth is off. Also cancels a running attempt. */
  noteLoss() {
    this.canceller.abort()
    this.stopListening()
    this.stopListening = () => {}
    this.loggingIn?.stop()
    this.shown.connected = false
    this.tasks.end()
  }

  /** A page in the background may not be told that the connection was lost. */
  private noteMissedLoss() {
    if (this.shown.connected && !this.isUp) this.noteLoss()
  }

  /** The most bytes in one message. Known once the device is connected, and only for those that take firmware. */
  get mtu() {
    return (this.protocol.api() as Partial<MessageSize>).mtu ?? 0
  }

  /** Bluetooth is on again. The attempt that it interrupted has to fail first. */
  private async reconnect() {
    await this.attempt
    if (this.wanted) this.connect()
  }

  private get isOwner() {
    return owners.get(this.protocol.api()) === this
  }

  private get isUp() {
    return this.shown.connected && this.isOwner && isUp(this.protocol.api().getConnectionState())
  }

  private async establish(): Promise<boolean> {
    this.shown.connecting = true
    this.isInterrupted = false
    this.canceller = new AbortController()
    const up = await this.open(this.protocol.api()).catch(noteError)
    // Read before `disconnect`, which also aborts.
    const isCancelled = this.canceller.signal.aborted
    if (!up) this.disconnect()
    if (!up && !isCancelled && this.isInterrupted) return this.establish()
    this.shown.connecting = false
    return up
  }

  private async open(api: Api): Promise<boolean> {
    if (!this.isOwner && owners.has(api)) {
      owners.get(api)?.release()
      // It may be the same device, which can't be found while it is connected.
      close(api)
    }
    owners.set(api, this)
    kindServedBy.set(api, this.device.deviceType)
    if (getDeviceConfig(this.device.deviceType).smallPackages) kit().w318tBleApi.initConfig({ mtu: false })
    const address = await this.find()
    if (!address || !this.isOwner || !(await this.reach(api, address)) || !this.isOwner) return false
    const id = api.onBLEConnectionStateChange(address, (state) => isUp(state) || this.noteLoss())
    this.stopListening = () => api.removeConnectionStateListener(id)
    await new Promise((resolve) => setTimeout(resolve, SETTLES))
    const { deviceType } = this.device
    const question = { deviceType, timeout: READING, _retryTimes: 4, _retryInterval: SETTLES }
    const infoCall: InfoCall = this.protocol.infoCall
    const info = await ask(api as unknown as DeviceInfoApi<InfoCall>, infoCall, question, infoReaders)
    if (!info.ok) return false
    let isIn = false
    const logIn = async () => {
      isIn ||= await this.protocol.logIn(api, info.data)
      return isIn
    }
    this.loggingIn = keepTrying(logIn, { can: () => this.isUp })
    await this.loggingIn.start()
    if ((!isIn && this.protocol.needsUser) || !this.isOwner || !isUp(api.getConnectionState())) return false
    noteVersion(this.device, softwareVersion(info.data, '0'))
    this.shown.connected = true
    this.tasks.begin(api)
    return true
  }

  private async find() {
    const { address } = this
    // A device may change its address.
    this.address = undefined
    const { role = 'monitor' } = getDeviceConfig(this.device.deviceType)
    return address ?? (await findNearby(this.protocol.matches, SEARCH[role], this.canceller.signal))?.deviceId
  }

  private async reach(api: Api, address: string): Promise<boolean> {
    if (!(await startBluetooth(CONNECT))) return false
    const { deviceType } = this.device
    let lost: ReturnType<typeof setTimeout> | undefined
    const connected = await exchange(`connectDevice, kind ${deviceType},`, (answer) => {
      const { fail, timeout } = kit().BLE_RET.status
      const tell = (state: unknown) => answer(hasConnected(state) ? 0 : Number(state) || fail)
      lost = setTimeout(() => answer(isUp(api.getConnectionState()) ? 0 : timeout), CONNECT + MARGIN)
      api.connectDevice(address, CONNECT, tell, deviceType)
    })
    clearTimeout(lost)
    return connected.ok
  }

  /** Disconnects until the next call of `connect`. */
  disconnect() {
    this.noteLoss()
    const api = this.protocol.api()
    const owner = owners.get(api)
    if (owner && owner !== this) return
    owners.delete(api)
    close(api)
  }
}

/** The public part of a `BluetoothLink`. A link to a kit object with more operations fits as well. */
export type BluetoothConnection<Api extends BluetoothApi> = Pick<BluetoothLink<Api>, keyof BluetoothLink<Api>>

/** The same connection with only the operations of `Base`, for code that several families share. */
export const withBase = <Base extends BluetoothApi, Api extends Base>(connection: BluetoothConnection<Api>) =>
  // Safe, as `Api` has all operations of `Base`. The compiler can't conclude that while `Api` is open.
  connection as unknown as BluetoothConnection<Base>
