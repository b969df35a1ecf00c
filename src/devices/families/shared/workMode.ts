import { shallowRef } from 'vue'
import type { KitFailure } from '../../../platform/kit/operation'
import type { Result } from '../../../platform/result'
import type { DeviceLink } from '../../links/deviceLink'
import { type Outcome, outcomeOf } from '../outcome'

/** Milliseconds after the last command from which on a device tells nothing that is older. */
const REST = 1000

/**
 * What a lamp does: as it tells, and as it must be once it has obeyed. `ask` asks it, `note` keeps what outlasts the day.
 */
export function followWorkMode<Mode extends object>(
  link: Pick<DeviceLink, 'state'>,
  ask: () => Promise<Result<Mode, KitFailure>>,
  note: (mode: Mode) => void,
  restFor = REST,
) {
  /** Nothing until it has told. */
  const mode = shallowRef<Mode>()
  let commands = 0
  /** The newest command that has been answered. */
  let answered = 0
  let running = 0
  let reports = 0
  let last = Number.NEGATIVE_INFINITY
  let rest: ReturnType<typeof setTimeout> | undefined

  function take(news: Mode) {
    clearTimeout(rest)
    mode.value = news
    note(news)
  }

  async function look() {
    if (link.state !== 'connected') return
    const before = commands
    const answer = await ask()
    if (answer.ok && commands === before) take(answer.data)
  }

  /**
   * A lamp also reports what this phone has made it do, with the values of then: the finger may be further by now. Where it
   * doesn't say who has changed it, all that comes right after a command may be such an echo.
   */
  function hear(news: Mode, isEcho = running > 0 || Date.now() - last < restFor) {
    reports++
    if (!isEcho) return take(news)
    clearTimeout(rest)
    rest = setTimeout(() => running || take(news), restFor)
  }

  async function carryOut(
    command: () => Promise<Result<unknown, KitFailure>>,
    then: Partial<Mode> = {},
  ): Promise<Outcome> {
    const own = ++commands
    running++
    clearTimeout(rest)
    const before = reports
    const outcome = outcomeOf(await command())
    running--
    last = Date.now()
    const isOvertaken = own < answered
    answered = Math.max(answered, own)
    if (outcome === 'done' && mode.value && !isOvertaken) take({ ...mode.value, ...then })
    // A hand may have changed it before the answer came.
    if (outcome !== 'done' || !mode.value || reports !== before) look()
    return outcome
  }

  let answers: Promise<unknown> = Promise.resolve()

  /** `then`: how it is when it has obeyed. Whatever else happens, it is asked. */
  function obey(...given: Parameters<typeof carryOut>): Promise<Outcome> {
    const outcome = carryOut(...given)
    answers = Promise.all([answers, outcome])
    return outcome
  }

  /** For what depends on what it does: by then it has answered all that it was told before. */
  const settled = () => answers

  return { mode, look, hear, obey, settled }
}
