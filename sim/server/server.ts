import type { UploadRequest } from '../../src/platform/bridge/topics'
import type { Clock } from '../clock'
import { Refused } from '../faults'
import type { Ground } from '../ground'
import { Listeners } from '../listeners'
import type { Entrance } from '../things'
import { type Account, Accounts } from './accounts'
import { Codes } from './codes'
import { BoundDevices } from './devices'
import { Friends } from './friends'
import { LampSettings } from './lampSettings'
import { Nights } from './nights'
import { asPromised } from './promises'
import { periodsOverWith } from './reports/periods'
import { type Asked, readRequest } from './request'
import { Scenes } from './scenes'
import { refusal, say } from './texts'

/** A request with all that its route needs. */
export interface Call extends Asked {
  clock: Clock
  server: Server
  /** The account that is logged in. On open paths it may be missing. */
  account: Account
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
const ANSWER_TIME = 60

/** The pages that push messages open. */
const pages = {
  report: { route: '/report', params: {} },
  week: { route: '/report', params: { reportType: 'week' } },
  month: { route: '/report', params: { reportType: 'month' } },
  friend: { route: '/FriendRequest', params: {} },
} satisfies Record<string, Entrance>

/** A push message to the phone on which the user is signed in. */
export interface PushMessage {
  userId: number
  text: string
  /** The page of the app that it opens. */
  opens: Entrance
}

/** The maker's server, for both regions. It stores accounts, devices, settings and nights. */
export class Server {
  readonly accounts: Accounts
  readonly codes: Codes
  readonly friends: Friends
  readonly devices: BoundDevices
  readonly scenes: Scenes
  readonly lamps: LampSettings
  readonly nights: Nights

  /** Logs that phones have uploaded. */
  readonly logs: string[] = []
  readonly pushes = new Listeners<[PushMessage]>()

  constructor(
    private readonly ground: Ground,
    private readonly routes: Routes,
  ) {
    this.accounts = new Accounts(ground)
    this.codes = new Codes(ground)
    this.friends = new Friends(ground, this.accounts)
    this.devices = new BoundDevices(ground)
    this.scenes = new Scenes(ground)
    this.lamps = new LampSettings(ground)
    this.nights = new Nights(ground, (userId) => this.announce(userId))
    for (const route of Object.keys(routes)) ground.faults.names.add(route.split(' ')[1])
  }

  /** Answers a request of the phone after a realistic time. With a fault the answer may never come. */
  receive(request: UploadRequest, answer: (reply: WebReply) => void) {
    const { errors, faults } = this.ground
    const { pathname } = new URL(request.url)
    const asked = readRequest(request, errors)
    const isReport = pathname.startsWith('/pro/data/') && !pathname.includes('/upload')
    faults.answer(
      pathname,
      () => this.carryOut(`${request.method.toUpperCase()} ${pathname}` as keyof Routes, asked),
      (data) => answer(wrap(data, asked)),
      ANSWER_TIME + (isReport ? this.nights.busy() : 0),
    )
  }

  push({ userId, language }: Account, about: keyof typeof pages) {
    this.pushes.tell({ userId, text: say(language, about), opens: pages[about] })
  }

  /** Sends a friend request. */
  askFriend(from: Account, to: Account) {
    this.friends.ask(from.userId, to.userId)
    if (to.pushes.pushFriendFlag) this.push(to, 'friend')
  }

  /** Deletes the account with all its data. */
  forget(account: Account) {
    for (const part of [this.friends, this.devices, this.scenes, this.lamps, this.nights]) part.forget(account.userId)
    this.accounts.remove(account)
  }

  private announce(userId: number) {
    const account = this.accounts.list.find((account) => account.userId === userId)
    if (!account?.pushes.pushFlag) return
    const over = periodsOverWith(this.nights.of(userId), this.ground.clock.now() / 1000)
    for (const about of [...over, 'report'] as const) this.push(account, about)
  }

  /** The header of a request names the same user as its fields. */
  private checkUser(name: string, { given: { userId }, header }: Asked) {
    const sent = header['s-userid']
    if (userId && sent !== undefined && sent !== userId) {
      this.ground.errors.push(`${name} is about the user ${userId}, but sent in the name of "${sent}"`)
    }
  }

  private carryOut(name: keyof Routes, asked: Asked) {
    const route = this.routes[name]
    if (!route) {
      this.ground.errors.push(`the server does not know ${name}`)
      throw new Refused(404)
    }
    const { open, work } = typeof route === 'function' ? { open: false, work: route } : route
    const account = this.accounts.loggedIn(asked.header, asked.region)
    // How the real server says that a login is over isn't known.
    if (!account && !open) throw new Refused(this.ground.dialect.terse ? 401 : 1001)
    this.checkUser(name, asked)
    if (account) account.language = asked.header['accept-language']
    const call: Call = { ...asked, clock: this.ground.clock, server: this, account: account as Account }
    const data = work(call)
    if (this.ground.dialect.terse) return { status: 0, data: asPromised(name, data, call) }
    return { status: 0, msg: '', data: data ?? {} }
  }
}

/** A refusal has HTTP status 200 and its code in the body. Codes from 400 to 599 are HTTP errors. */
function wrap(data: unknown, { header, reply }: Asked): WebReply {
  if (!(data instanceof Refused)) return { status: 200, data, header: reply }
  const { status, message } = data
  if (status >= 400 && status < 600) return { status, data: message }
  return { status: 200, data: { status, msg: refusal(header['accept-language'], data) } }
}
