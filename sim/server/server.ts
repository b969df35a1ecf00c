import type { UploadRequest } from '../../src/platform/bridge/topics'
import { Refused } from '../faults'
import type { World } from '../world'
import { type Account, Accounts } from './accounts'
import { Codes } from './codes'
import { fetchAcross } from './crossOrigin'
import { deviceRoutes } from './deviceRoutes'
import { HeldDevices } from './devices'
import { friendRoutes } from './friendRoutes'
import { Friends } from './friends'
import { nightRoutes } from './nightRoutes'
import { Nights } from './nights'
import { moveIn } from './people'
import { profileRoutes } from './profileRoutes'
import { reportRoutes } from './reportRoutes'
import { readRequest } from './request'
import { sceneRoutes } from './sceneRoutes'
import { Scenes } from './scenes'
import { signInRoutes } from './signInRoutes'
import { textRoutes } from './textRoutes'
import { refusal, say, type Text } from './texts'

export type Region = 'CN' | 'OTHER'

/** One request as the server reads it: every field is a text, objects are JSON. */
export interface Call {
  region: Region
  /** What the path needs: to read a field that wasn't sent refuses the request. */
  fields: Record<string, string>
  /** What was sent, for fields that may be missing. */
  given: Record<string, string | undefined>
  /** By names in small letters. */
  header: Record<string, string | undefined>
  /** Who is logged in by the request's cookie. Open paths may have nobody. */
  account: Account
  world: World
  /** Header lines of the answer. */
  reply: Record<string, string>
}

export interface Route {
  /** Answers without a login. */
  open?: true
  work(call: Call): unknown
}

export type Routes = Record<`${'GET' | 'POST'} /${string}`, Route | Route['work']>

export interface WebReply {
  status: number
  data: unknown
  header?: Record<string, string>
}

/** How long an answer takes, in milliseconds. */
const WAY = 60

const routes: Routes = {
  ...signInRoutes,
  ...profileRoutes,
  ...friendRoutes,
  ...deviceRoutes,
  ...sceneRoutes,
  ...nightRoutes,
  ...reportRoutes,
  ...textRoutes,
}

/** The maker's server in both regions. It keeps accounts, devices, settings and nights, and may refuse. */
export class Server {
  readonly accounts: Accounts
  readonly codes: Codes
  readonly friends: Friends
  readonly devices: HeldDevices
  readonly scenes: Scenes
  readonly nights: Nights

  constructor(private readonly world: World) {
    this.accounts = new Accounts(world)
    this.codes = new Codes(world)
    this.friends = new Friends(world)
    this.devices = new HeldDevices(world)
    this.scenes = new Scenes(world)
    this.nights = new Nights(world)
    if (!this.accounts.list.length) moveIn(this, world.clock.now())
  }

  /** One request of the phone. The answer comes when a real one would, or never. */
  receive(request: UploadRequest, answer: (reply: WebReply) => void) {
    const { pathname } = new URL(request.url)
    const call = readRequest(request, this.world) as Call
    const isReport = pathname.startsWith('/pro/data/') && !pathname.includes('/upload')
    this.world.faults.answer(
      pathname,
      () => this.carryOut(`${request.method.toUpperCase()} ${pathname}` as keyof Routes, call),
      (data) => answer(wrap(data, call)),
      WAY + (isReport ? this.nights.busy() : 0),
    )
  }

  /** One request of the page itself, as its browser sends it to another origin. */
  fetch: typeof fetch = (input, init) => fetchAcross(this.world, new Request(input, init))

  /** Tells the user, if it is the phone's own one. */
  push({ userId, language }: Account, text: Text) {
    const { alias, switches } = this.world.phone
    if (Number(alias.userId) !== userId || !switches.notifications) return
    const opens = text === 'report' ? { route: '/report', params: { 'routeParam-jumpPush': '1', ...alias } } : undefined
    this.world.letters.push({ to: 'this phone', text: say(language, text), at: this.world.clock.now(), opens })
  }

  /** The account is gone, with all that belongs to it. */
  forget(account: Account) {
    for (const part of [this.friends, this.devices, this.scenes, this.nights]) part.forget(account.userId)
    this.accounts.remove(account)
  }

  private carryOut(name: keyof Routes, call: Call) {
    const route = routes[name]
    if (!route) {
      this.world.errors.push(`the server does not know ${name}`)
      throw new Refused(404)
    }
    const { open, work } = typeof route === 'function' ? { open: false, work: route } : route
    const account = this.accounts.loggedIn(call)
    if (!account && !open) throw new Refused(1001)
    if (account) account.language = call.header['accept-language']
    call.account = account as Account
    return { status: 0, msg: '', data: work(call) ?? {} }
  }
}

/** A refusal is HTTP 200 too; three-digit ones are HTTP's own. */
function wrap(data: unknown, { header, reply }: Call): WebReply {
  if (!(data instanceof Refused)) return { status: 200, data, header: reply }
  const { status, message } = data
  if (status >= 400 && status < 600) return { status, data: message }
  return { status: 200, data: { status, msg: refusal(header['accept-language'], data) } }
}
