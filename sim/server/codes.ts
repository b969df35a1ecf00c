import { Refused } from '../faults'
import type { Ground } from '../ground'
import { remember } from '../memory'
import { sha256 } from '../sha256'
import { MS_PER_MINUTE } from '../units'
import { say } from './texts'

const VALID_FOR = 10 * MS_PER_MINUTE
const MAX_PER_HOUR = 5

/** Verification codes by e-mail or text message. */
export class Codes {
  private readonly memory

  constructor(private readonly ground: Ground) {
    this.memory = remember(ground.memory, 'codes', () => ({
      /** Server codes that are not used yet. Each is valid for one request. */
      open: [] as string[],
      /** The codes sent to each address, oldest first. */
      sent: {} as Record<string, { code: string; at: number }[]>,
    }))
  }

  give(): string {
    const code = this.random('server').slice(0, 6).toUpperCase()
    this.memory.open.push(code)
    return code
  }

  use(serverCode: string): boolean {
    const place = this.memory.open.indexOf(serverCode)
    if (place >= 0) this.memory.open.splice(place, 1)
    return place >= 0
  }

  send(to: string, language?: string) {
    const at = this.ground.clock.now()
    this.memory.sent[to] ??= []
    const sent = this.memory.sent[to]
    if (sent.filter((earlier) => at - earlier.at < 60 * MS_PER_MINUTE).length >= MAX_PER_HOUR) throw new Refused(2009)
    const code = String(Number.parseInt(this.random(to).slice(0, 8), 16) % 10_000).padStart(4, '0')
    sent.push({ code, at })
    this.ground.letters.push({ to, text: `${code} ${say(language, 'code')}`, at, code })
  }

  /** Only the newest code is valid. */
  check(to: string, code: string) {
    const newest = this.memory.sent[to]?.at(-1)
    if (newest?.code !== code || this.ground.clock.now() - newest.at > VALID_FOR) throw new Refused(1004)
  }

  /** Different for each call, but the same in each run of a test. */
  private random = (what: string) => sha256(`${what} ${this.ground.clock.now()} ${this.memory.open.length}`)
}
