import { vi } from 'vitest'
import { env } from '../../src/platform/config'
import { sha256 } from '../sha256'
import type { World } from '../world'
import type { Region } from './accounts'

interface Reply<T> {
  status: number
  msg: string
  data: T
}

/** For tests: a phone that sends requests to the server. It always gets full answers, not terse ones. */
export class Client {
  cookie = ''
  language = 'en-us'

  constructor(
    private readonly world: World,
    readonly region: Region = 'OTHER',
  ) {
    world.dialect.terse = false
  }

  /**
   * Sends a request to a route such as "POST /pro/account/login", lets the time pass, and returns the body of the
   * answer.
   */
  async ask<T = unknown>(route: string, param: object = {}, header: Record<string, string> = {}): Promise<Reply<T>> {
    const [method, path] = route.split(' ')
    const url = env.kelvanorHost[this.region] + path
    const fixed = { Cookie: this.cookie, 'Accept-Language': this.language }
    const request = {
      method: method.toLowerCase() as 'get',
      url,
      header: { ...fixed, ...header },
      param,
      contentType: 1,
    }
    const reply = new Promise<Reply<T>>((resolve) =>
      this.world.server.receive(request, ({ data }) => resolve(data as Reply<T>)),
    )
    vi.advanceTimersByTime(100)
    return reply
  }

  /** The phone's signature, as headers. */
  signature(text: string) {
    const time = String(Math.floor(this.world.clock.now() / 1000))
    return { 'B-VATQD': time, 'V-AWAPH': sha256(`${text}|${time}`) }
  }

  async logIn(username: string, password: string) {
    const answer = await this.ask<{ sid: string }>(
      'POST /pro/account/login',
      { username, password },
      this.signature(username),
    )
    this.cookie = `sid=${answer.data?.sid}`
    return answer
  }

  /** Requests a verification code, and reads it from the e-mail or text message. */
  async code(route: string, username: string) {
    const server = await this.ask<{ servercode: string }>('POST /pro/account/servercode')
    const { servercode } = server.data
    const header = { ...this.signature(servercode), 'P-NBEDL': servercode }
    const { status } = await this.ask(route, { username, IMEI: 'PHONE-0001', type: '1' }, header)
    return { status, header, code: this.world.letters.findLast(({ to }) => to === username)?.code }
  }
}
