import type { UploadRequest } from '../../src/platform/bridge/topics'
import { env } from '../../src/platform/config'
import { Refused } from '../faults'
import type { World } from '../world'
import { accountRoutes } from './accountRoutes'
import { type Account, Accounts } from './accounts'
import { textRoutes } from './textRoutes'
import { say } from './texts'

export type Region = 'CN' | 'OTHER'

/** One request as the server reads it: every field is a text, objects are JSON. */
export interface Call {
  region: Region
  fields: Record<string, string>
  header: Record<string, string>
  /** Who is logged in by the request's cookie. Open paths may have nobody. */
  account: Account
  world: World
  /** Sent back beside the answer. */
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

const routes: Routes = { ...accountRoutes, ...textRoutes }

/** Form fields, as the phone sends them: what is absent stays out, null becomes empty. */
function formFields(param: object = {}): Record<string, string> {
  const given = Object.entries(param).filter(([, value]) => value !== undefined)
  const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
  return Object.fromEntries(given.map(([name, value]) => [name, value === null ? '' : asText(value)]))
}

/** The maker's server in both regions. It keeps accounts, devices, settings and nights, and may refuse. */
export class Server {
  readonly accounts: Accounts

  constructor(private readonly world: World) {
    this.accounts = new Accounts(world)
  }

  /** One request of the phone. The answer comes when a real one would, or never. */
  receive({ method, url, header, param }: UploadRequest, answer: (reply: WebReply) => void) {
    const { origin, pathname } = new URL(url)
    const region = origin === env.kelvanorHost.CN ? 'CN' : 'OTHER'
    const name = `${method.toUpperCase()} ${pathname}` as keyof Routes
    const reply = {}
    const call = { region, fields: formFields(param), header, world: this.world, reply } as Call
    const give = (data: unknown) => answer(this.wrap(data, call))
    this.world.faults.answer(pathname, () => this.carryOut(name, call), give, 60)
  }

  private carryOut(name: keyof Routes, call: Call) {
    const route = routes[name]
    if (!route) {
      this.world.errors.push(`the server does not know ${name}`)
      throw new Refused(404)
    }
    const { open, work } = typeof route === 'function' ? { open: false, work: route } : route
    const account = this.accounts.loggedIn(call)
    if (!account && !open) throw new Refused(1001, say(call, 'notLoggedIn'))
    call.account = account as Account
    return { status: 0, msg: '', data: work(call) ?? {} }
  }

  /** A refusal is HTTP 200 too; three-digit ones are HTTP's own. */
  private wrap(data: unknown, call: Call): WebReply {
    if (!(data instanceof Refused)) return { status: 200, data, header: call.reply }
    const { status, message } = data
    return status >= 400 && status < 600 ? { status, data: message } : { status: 200, data: { status, msg: message } }
  }
}
