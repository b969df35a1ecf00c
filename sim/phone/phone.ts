import { fromBase64, toBase64 } from '../../src/platform/base64'
import type { BridgeEnvelope, BridgeMessage } from '../../src/platform/bridge/frames'
import type { Messages, Notices } from '../../src/platform/bridge/topics'
import type { Devices } from '../devices/devices'
import { Refused } from '../faults'
import type { Ground } from '../ground'
import { remember } from '../memory'
import type { Picture } from '../server/files'
import type { PushMessage, Server } from '../server/server'
import { Player } from './player'
import { asPromised } from './promises'

/** The phone's settings that a user can change. */
const newSwitches = () => ({
  bluetooth: true,
  /** 0 none, 1 mobile, 2 Wi-Fi. */
  network: 2 as 0 | 1 | 2,
  /** 0 or 1 off, 2 not allowed for this app, 3 usable. */
  location: 3,
  hours24: true,
  volume: 50,
  notifications: true,
  /** During a phone call the page's timers stand still, and also while the phone is locked. */
  call: false,
  locked: false,
})
export type Switches = ReturnType<typeof newSwitches>

/** What the phone stores permanently. */
const newMemory = () => ({
  uuid: 'PHONE-0001',
  /** The secure store. Tests may read its keys. */
  secure: {} as Record<string, string>,
  /** The Wi-Fi network that the phone uses while Wi-Fi is on. */
  wifi: 'Home',
  /** The network to which it returns when a device's own network is gone. */
  home: 'Home',
  files: { 1: [] as string[], 2: ['/music/1'] as string[] },
})

const RECONNECT_TIME = 6000

/** Shown after the home key, and after the back key on the app's main pages. */
export const HOME = 'home screen'
const LOCKED = 'lock screen'

type Work = (data: never, phone: Phone) => unknown

/** The phone's answers to the page, its reactions to messages without an answer, and its own notices. */
interface Topics {
  answers: Record<string, Work | undefined>
  hears: Record<string, Work | undefined>
  tells: object
}

/** The world as the phone needs it. */
interface Around extends Ground {
  server: Server
  devices: Devices
}

type Hear = (change: Partial<Switches>) => void

/** The native app around the page. It reads the page's frames, and answers with frames. */
export class Phone {
  readonly switches = newSwitches()
  readonly memory
  /** Every frame, in both directions. */
  readonly frames: { out: boolean; message: BridgeMessage }[] = []
  readonly log: Messages['data/log'][] = []
  /** The page stays hidden until it reports that it is ready. */
  visible = false
  masked = false
  closed = false
  inForeground = true
  mainPages: string[] = []
  alias = { userId: '', sid: '' }
  notices: Messages['push/addLocal'][] = []
  /** What the phone shows outside the page: a help page, the settings, the app store. */
  elsewhere: { page: string; url?: string }[] = []
  readonly player = new Player(this)
  readonly refusedPermissions = new Set<string>()
  /** The user's answer when the phone asks whether the app may switch Bluetooth on. */
  allowsBluetooth = true
  /** The picture that the user takes or chooses next. Empty: the user cancels. */
  nextPicture: Picture | '' = 'avatar'
  /** The chosen picture, until the page uploads it. */
  picture: Picture | '' = ''
  newerApp = false
  /** The phone doesn't return to its home network by itself. */
  staysAway = false
  /** Requests that wait for their answer, by message id. */
  readonly open = new Map<string, string>()
  readonly subscribed = new Set<string>()
  private readonly listeners = new Set<Hear>()
  /** Timers of the device kit that have ended while the page stood still. */
  private late: (() => void)[] = []
  system: 'Android' | 'IOS' = 'Android'
  private page: Window | undefined

  constructor(
    readonly world: Around,
    private readonly topics: Topics,
  ) {
    this.memory = remember(world.memory, 'phone', newMemory)
    world.server.pushes.add(this.receive)
    for (const topic of Object.keys({ ...topics.answers, ...topics.tells })) world.faults.names.add(topic)
  }

  /** Connects a new page. Open requests of the earlier page are dropped. */
  openPage(page: Window) {
    this.page = page
    this.visible = false
    this.masked = false
    this.closed = false
    this.open.clear()
    this.subscribed.clear()
    this.system = /[?&]system=IOS/.test(page.location.search) ? 'IOS' : 'Android'
    if (this.system === 'Android') page.android = { dataReceived: this.hear }
    else page.webkit = { messageHandlers: { dataReceived: { postMessage: this.hear } } }
  }

  /** Changes settings, as the user does. The page and the device kit are notified. */
  change(change: Partial<Switches>) {
    Object.assign(this.switches, change)
    if (change.bluetooth !== undefined) this.notify('ble/statusChanged', { status: Number(change.bluetooth) })
    if (change.network !== undefined) this.notify('network/statusChanged', { status: change.network })
    if (change.volume !== undefined) this.notify('system/volumeChanged', { volume: change.volume })
    for (const hear of this.listeners) hear(change)
    if (!this.holdsPage) for (const work of this.late.splice(0)) work()
  }

  /** Connects to another Wi-Fi network, as the user does in the settings. */
  join(ssid: string) {
    if (!this.host) this.memory.home = this.memory.wifi
    this.memory.wifi = ssid
    this.change({ network: 2 })
  }

  /** The device whose own Wi-Fi network the phone uses. Through it the phone reaches nothing else. */
  get host() {
    const { wifi } = this.memory
    return this.switches.network === 2
      ? this.world.devices.all.find(({ ownNetwork }) => ownNetwork?.ssid === wifi)
      : undefined
  }

  /** The account that is signed in. */
  get user() {
    return this.world.server.accounts.list.find(({ userId }) => userId === Number(this.alias.userId))
  }

  get reachesInternet() {
    return this.switches.network > 0 && !this.host
  }

  /** The device has closed its own network. The phone returns to its home network, unless `staysAway` is set. */
  loseHost() {
    this.change({ network: 0 })
    this.world.clock.setTimeout(() => this.staysAway || this.join(this.memory.home), RECONNECT_TIME)
  }

  /** Goes one page back, as the page asks for it. On the first page the app closes. */
  back() {
    const page = this.page as (Window & { navigation?: { canGoBack: boolean } }) | undefined
    if (page?.navigation?.canGoBack === false) this.close()
    else page?.history.back()
  }

  /**
   * Closes whatever covers the app. While the page has subscribed to the back key, only the page reacts.
   * Otherwise a main page sends the app to the background.
   */
  pressBack() {
    if (!this.inForeground) return this.elsewhere.at(-1)?.page === HOME ? undefined : this.foreground()
    if (this.subscribed.has('post/other/returnKeyClicked')) return this.notify('other/returnKeyClicked', null)
    const route = this.page?.location.hash.replace(/^#\//, '').split('?')[0] ?? ''
    if (this.mainPages.some((main) => main.toLowerCase() === route.toLowerCase())) this.leave(HOME)
    else this.back()
  }

  /** The phone shows something else: the settings, a help page. */
  leave(page: string, url?: string) {
    this.elsewhere.push({ page, url })
    this.background()
  }

  background() {
    this.inForeground = false
    this.callPage('onBackground')
  }

  foreground() {
    this.inForeground = true
    if (this.switches.locked) this.unlock()
    this.callPage('onForeground')
  }

  /**
   * Locks the phone until `foreground()`: the page's timers stand still. `loses`: answers and push messages don't reach
   * the page either. Without that they do, and it reacts to them.
   */
  lock(loses = false) {
    this.leave(LOCKED)
    this.change({ locked: true })
    this.world.faults.losesAll = loses
  }

  private unlock() {
    this.world.faults.losesAll = false
    this.change({ locked: false })
  }

  get holdsPage() {
    return this.switches.call || this.switches.locked
  }

  /** For the timers of the device kit, which is a script of the page. */
  runTimer(work: () => void) {
    if (this.holdsPage) this.late.push(work)
    else work()
  }

  close() {
    this.closed = true
    this.visible = false
  }

  /** Receives a push message, if it is for the user who is signed in. */
  private receive = ({ userId, text, opens: { route, params } }: PushMessage) => {
    if (Number(this.alias.userId) !== userId || !this.switches.notifications) return
    const opens = { route, params: { 'routeParam-jumpPush': '1', ...this.alias, ...params } }
    const { clock, letters } = this.world
    letters.push({ to: 'this phone', text, at: clock.now(), opens })
  }

  /** Plans a notification. It isn't shown when its time has passed already, or when the app removes it before. */
  plan(notice: Messages['push/addLocal']) {
    const { clock, letters } = this.world
    const at = notice.timestamp * 1000
    this.notices.push(notice)
    const show = () => {
      const text = `${notice.title} ${notice.message}`
      if (this.notices.includes(notice)) letters.push({ to: 'this phone', text, at })
    }
    if (at > clock.now()) clock.setTimeout(show, at - clock.now())
  }

  /** For the device kit, which depends on the same settings. */
  onChange = (hear: Hear) => this.listeners.add(hear)

  notify<T extends keyof Notices>(notice: T, data: Notices[T]) {
    const topic = `post/${notice}`
    if (this.subscribed.has(topic)) this.world.faults.tell(notice, data, (data) => this.send({ topic, data }))
  }

  send(message: BridgeMessage) {
    this.frames.push({ out: false, message })
    const envelope: BridgeEnvelope = { oper: 'publish', payload: message }
    this.callPage('dataReceived', this.world.dialect.terse ? envelope : toBase64(JSON.stringify(envelope)))
  }

  /** Calls a function that the page has defined for the phone. Before its scripts have run there is none. */
  private callPage(name: string, ...given: unknown[]) {
    const page = this.page as unknown as Record<string, ((...given: unknown[]) => void) | undefined> | undefined
    page?.[name]?.(...given)
  }

  /** Receives one frame of the page. */
  hear = (frame: string) => {
    const { oper, payload } = JSON.parse(fromBase64(frame)) as BridgeEnvelope
    this.frames.push({ out: true, message: payload })
    if (oper === 'subscribe') this.subscribed.add(payload.topic)
    else if (oper === 'unsubscribe') this.subscribed.delete(payload.topic)
    else this.carryOut(payload)
  }

  private carryOut({ topic, msgID, data }: BridgeMessage) {
    const [, kind, name] = topic.match(/^(request|post)\/(.*)$/) ?? []
    const { answers, hears } = this.topics
    const heard = hears[name]
    if (heard) return heard(data as never, this)
    const reply = kind === 'request' ? `response/${name}` : `ack/${name}`
    const page = this.page
    this.open.set(String(msgID), topic)
    const work = answers[name]
    if (!work) this.world.errors.push(`the phone does not know ${topic}`)
    this.world.faults.answer(
      name,
      () => {
        if (!work) throw new Refused(-5)
        return work(data as never, this)
      },
      (answer) => {
        // The page that sent the request may be closed.
        if (page !== this.page) return
        this.open.delete(String(msgID))
        if (answer instanceof Refused) this.send({ topic: reply, msgID, status: answer.status })
        else if (this.world.dialect.terse) this.send({ topic: reply, msgID, data: asPromised(name, answer) })
        else this.send({ topic: reply, msgID, status: 0, data: answer })
      },
    )
  }
}
