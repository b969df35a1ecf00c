import { effectScope, reactive, watch } from 'vue'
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
import { ask, kit } from '../../platform/kit/kit'
import type { AnswerOf, KitFailure, Readers, Reading, Sent } from '../../platform/kit/operation'
import { done, type Result } from '../../platform/result'
import type { BoundDevice } from '../kinds/boundDevice'
import { getDeviceConfig } from '../kinds/registry'
import { noteVersion } from '../store/deviceVersion'
import { useRoot } from '../store/root'
import { CommandQueue } from './commandQueue'
import type { DeviceLink, LinkState } from './deviceLink'
import { findNearby, startBluetooth } from './search'
import { Visits } from './visits'

/** Milliseconds until a device that is nowhere on the air counts as away. */
const SEARCH = 10_000
const CONNECT = 10_000
/** Milliseconds that a device needs on a new link before it answers, and after a question that it didn't hear. */
const SETTLES = 500
/**
 * Milliseconds of silence after which nothing more is expected of a transfer; and for each night that comes only at its
 * end.
 */
const SILENCE = 30_000
const ONE_NIGHT = 10_000

/** How a family speaks over Bluetooth. */
export interface BluetoothProtocol<Api extends BluetoothApi> {
  /** The kit's object for the family. It holds one link. */
  api: () => Api
  readers: Readers<Api>
  /** The question for who the device is. */
  asksWho: InfoCall & keyof Api
  /** Tells the device among those nearby. */
  isIt: (found: FoundDevice) => boolean
  /** Who the user is, and what time it is. Without it a device answers nobody. */
  logIn: (api: Api, info: BluetoothDeviceInfo) => Promise<boolean>
}

/** Who speaks over each of the kit's objects. A second device of the family takes the first one's place. */
const speakers = new Map<BluetoothApi, { giveWay(): void }>()

/** The way to a device that only a phone nearby can reach. */
export class BluetoothLink<Api extends BluetoothApi> implements DeviceLink {
  private readonly store = useRoot()
  private readonly shown = reactive({ connecting: false, connected: false })
  private readonly visits = new Visits<Api>()
  readonly queue = new CommandQueue()
  private readonly scope = effectScope(true)

  private ended = false
  private wanted = false
  private search = new AbortController()
  private attempt: Promise<boolean> | undefined
  private stopHearing = () => {}

  constructor(
    private readonly device: BoundDevice,
    private readonly protocol: BluetoothProtocol<Api>,
    /** Where a search has just found it. */
    private address?: string,
  ) {
    this.scope.run(() =>
      watch(
        () => this.store.bleEnable,
        (on) => (on ? this.comeBack() : this.lose()),
      ),
    )
  }

  get state(): LinkState {
    if (!this.store.bleEnable) return 'bluetoothOff'
    if (this.shown.connected) return 'connected'
    return this.shown.connecting ? 'connecting' : 'offline'
  }

  /** Whoever asks while the device is being looked for gets the same outcome. */
  async connect(): Promise<boolean> {
    if (this.ended) return false
    this.wanted = true
    if (this.isUp) return true
    if (!this.store.bleEnable) return false
    // A cancelled attempt can't answer this call: start a new one.
    if (this.search.signal.aborted && this.attempt) return (await this.attempt) || this.connect()
    this.attempt ??= this.bringUp().finally(() => {
      this.attempt = undefined
    })
    return this.attempt
  }

  /** It restarts by itself. Whoever asks for it within this time waits, too, until it is back. */
  restart(milliseconds: number): Promise<boolean> {
    this.lose()
    this.shown.connecting = true
    this.attempt = new Promise((resolve) => setTimeout(resolve, milliseconds))
      .then(() => {
        this.hangUp()
        return !this.ended && this.bringUp()
      })
      .finally(() => {
        this.attempt = undefined
      })
    return this.attempt
  }

  /**
   * Asks the device once, after all that it was told before. A connection that is down is brought up first: all who
   * wait for one wait for the same, and hear together that it failed.
   */
  ask<Name extends keyof Api>(name: Name, record: Sent<Api, Name>) {
    const found = this.connect()
    return this.queue.ask(async () =>
      (await found) ? this.askNow(name, record) : ({ ok: false, code: kit().BLE_RET.status.fail } as const),
    )
  }

  /** At once: for a step of a command whose turn has come. */
  async askNow<Name extends keyof Api>(
    name: Name,
    record: Sent<Api, Name>,
  ): Promise<Result<AnswerOf<Api, Name>, KitFailure>> {
    if (!this.isUp && !(await this.connect())) return { ok: false, code: kit().BLE_RET.status.fail }
    const reading = [this.protocol.readers] as unknown as Reading<Api, Name>
    return ask(this.protocol.api(), name, record, ...reading)
  }

  /**
   * Something long, which calls back again and again and at last once more. Other commands don't wait for it. With each
   * call `goesOn` has to be asked: it tells whether anybody still listens, and may hear how many nights are on their
   * way.
   */
  async transfer(
    begin: (api: Api, goesOn: (nights?: number) => boolean, completion: (code: number) => void) => void,
  ): Promise<Result<undefined, KitFailure>> {
    const { suc, fail, timeout } = kit().BLE_RET.status
    if (!(await this.connect())) return { ok: false, code: fail }
    return new Promise((resolve) => {
      let isOver = false
      let silence: ReturnType<typeof setTimeout>
      const end = (code: number) => {
        isOver = true
        clearTimeout(silence)
        resolve(code === suc ? done(undefined) : { ok: false, code })
        stop()
      }
      const goesOn = (nights = 0) => {
        clearTimeout(silence)
        if (!isOver) silence = setTimeout(end, SILENCE + nights * ONE_NIGHT, timeout)
        return !isOver
      }
      const stop = this.whileConnected(() => () => end(fail))
      goesOn()
      begin(this.protocol.api(), goesOn, end)
    })
  }

  /** Begins as soon as the device is connected, and anew each time that it is. What `visit` answers ends it. */
  whileConnected(visit: (api: Api) => () => void): () => void {
    return this.visits.plan(visit)
  }

  end() {
    this.ended = true
    this.scope.stop()
    this.hangUp()
  }

  /** Another device of the family takes the link. This one doesn't come back by itself. */
  giveWay() {
    this.wanted = false
    this.lose()
  }

  /** The link went down, or Bluetooth is off. */
  lose() {
    this.search.abort()
    this.stopHearing()
    this.stopHearing = () => {}
    this.shown.connected = false
    this.visits.end()
  }

  /** Bytes that fit into one message; known once the link is up, and only where the device takes a firmware. */
  get mtu() {
    return (this.protocol.api() as Partial<MessageSize>).mtu ?? 0
  }

  /** Bluetooth is on again. What was under way when it went off fails first. */
  private async comeBack() {
    await this.attempt
    if (this.wanted) this.connect()
  }

  private get speaks() {
    return speakers.get(this.protocol.api()) === this
  }

  private get isUp() {
    return this.shown.connected && this.speaks && isUp(this.protocol.api().getConnectionState())
  }

  private async bringUp(): Promise<boolean> {
    this.shown.connecting = true
    const up = await this.open(this.protocol.api())
    if (!up) this.hangUp()
    this.shown.connecting = false
    return up
  }

  private async open(api: Api): Promise<boolean> {
    if (!this.speaks && speakers.has(api)) {
      speakers.get(api)?.giveWay()
      // It may be the same device, which nobody finds while it is linked.
      api.closeConnection()
    }
    speakers.set(api, this)
    if (getDeviceConfig(this.device.deviceType).smallPackages) kit().w318tBleApi.initConfig({ mtu: false })
    const address = await this.find()
    if (!address || !this.speaks || !(await this.reach(api, address)) || !this.speaks) return false
    const id = api.onBLEConnectionStateChange(address, (state) => isUp(state) || this.lose())
    this.stopHearing = () => api.removeConnectionStateListener(id)
    await new Promise((resolve) => setTimeout(resolve, SETTLES))
    const question = { deviceType: this.device.deviceType, _retryTimes: 4, _retryInterval: SETTLES }
    const asksWho: InfoCall = this.protocol.asksWho
    const info = await ask(api as unknown as DeviceInfoApi<InfoCall>, asksWho, question, infoReaders)
    if (!info.ok || !(await this.protocol.logIn(api, info.data)) || !this.speaks) return false
    noteVersion(this.device, softwareVersion(info.data, '0'))
    this.shown.connected = true
    this.visits.begin(api)
    return true
  }

  private async find() {
    const { address } = this
    // A device may change its address.
    this.address = undefined
    this.search = new AbortController()
    return address ?? (await findNearby(this.protocol.isIt, SEARCH, this.search.signal))?.deviceId
  }

  private async reach(api: Api, address: string): Promise<boolean> {
    if (!(await startBluetooth())) return false
    return new Promise((resolve) =>
      api.connectDevice(address, CONNECT, (state) => resolve(hasConnected(state)), this.device.deviceType),
    )
  }

  /** Until somebody asks for the device again. */
  hangUp() {
    this.lose()
    const api = this.protocol.api()
    const speaker = speakers.get(api)
    if (speaker && speaker !== this) return
    speakers.delete(api)
    api.closeConnection()
  }
}

/** What a family sees of its link; one with more words of its own fits as well. */
export type BluetoothWay<Api extends BluetoothApi> = Pick<
  BluetoothLink<Api>,
  | 'state'
  | 'queue'
  | 'connect'
  | 'end'
  | 'ask'
  | 'askNow'
  | 'transfer'
  | 'whileConnected'
  | 'hangUp'
  | 'restart'
  | 'mtu'
>
