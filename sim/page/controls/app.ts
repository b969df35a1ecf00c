/*
 * Builds two cards of the control panel, one for the app's settings and one for the world's time.
 * Their controls read the phone or its clock each time they are asked, and act on it when used.
 * Further jumps may be pressed while one is running: the clock works them off in turn, and one
 * shared record spans them all for the progress and the hidden screen.
 */
import type { Locale } from '../../../src/i18n/languages'
import type { Control, Option, Thing } from '../../things'
import { MS_PER_DAY, MS_PER_HOUR, MS_PER_MINUTE } from '../../units'
import type { SimulatedPhone } from '../openPhone'

/** Then the report has come: monitors wait for some minutes whether their sleeper comes back to bed. */
const MORNING = [7, 15] as const

const languages: Record<Locale, string> = {
  'en-us': 'English',
  'zh-cn': '简体中文',
  'zh-tw': '繁體中文 (台灣)',
  'zh-hk': '繁體中文 (香港)',
  ja: '日本語',
  ko: '한국어',
  cs: 'Čeština',
  de: 'Deutsch',
  es: 'Español',
  fr: 'Français',
  it: 'Italiano',
  nl: 'Nederlands',
  pt: 'Português',
  ru: 'Русский',
  tr: 'Türkçe',
}

const options = (names: Record<string, string>): Option[] =>
  Object.entries(names).map(([value, name]) => ({ value, name }))

const systems = options({ Android: 'Android', IOS: 'iOS' })
const countries = options({ DE: 'Germany', US: 'United States', CN: 'China', JP: 'Japan', FR: 'France' })

const GOODBYE = 'Delete everything in this world, also your own accounts and nights, and begin a new one?'

/** The phone model, language and country with which the app opens. A change restarts the app. */
export const appCard = (phone: SimulatedPhone): Thing => {
  const choice = (name: string, part: 'system' | 'language' | 'countryCode', options: Option[]): Control => ({
    kind: 'choice',
    name,
    options,
    value: () => phone.model[part],
    set(value) {
      // Changes the model in place and before the restart, which opens the app with this same
      // object.
      Object.assign(phone.model, { [part]: value })
      phone.restart()
    },
  })
  return {
    name: 'App',
    controls: [
      choice('System', 'system', systems),
      choice('Language', 'language', options(languages)),
      choice('Country', 'countryCode', countries),
      { kind: 'button', name: 'Restart', press: () => phone.restart() },
      { kind: 'button', name: 'New world', press: () => void (confirm(GOODBYE) && phone.renew()) },
    ],
  }
}

function untilMorning(now: number) {
  const morning = new Date(now)
  morning.setHours(...MORNING, 0, 0)
  // From 7:15 on, the next morning is meant, so the result is never 0: at 7:20 it is normally 23 h
  // 55 min. Moving the date instead of adding 24 hours keeps 7:15 when daylight saving time
  // changes.
  if (morning.getTime() <= now) morning.setDate(morning.getDate() + 1)
  return morning.getTime() - now
}

const clockFace = new Intl.DateTimeFormat('en-GB', {
  weekday: 'short',
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
})

/** Hides the phone's screen during a jump in time, since drawing would take most of the time. */
const sleepScreen = (asleep: boolean) => document.getElementById('screen')?.classList.toggle('asleep', asleep)

export function time({ world: { clock }, pass, stopTime }: SimulatedPhone): Thing {
  /** The jump in time that is under way. */
  let jump: { from: number; to: number } | undefined
  async function jumpAhead(milliseconds: number) {
    const now = clock.now()
    const { from, to } = jump ?? { from: now, to: now }
    // A press during a jump moves the end but keeps the start. With + 1 hour at 10:00 and again at
    // 10:20 the record runs from 10:00 to 12:00, and progress falls from 1/3 to 1/6.
    jump = { from, to: to + milliseconds }
    if (milliseconds >= MS_PER_HOUR) sleepScreen(true)
    await pass(milliseconds)
    // An earlier one of several jumps finds the clock before the shared end, so the screen stays
    // hidden until the last is done. After a stop the record is already gone.
    if (jump && clock.now() >= jump.to) jump = undefined
    if (!jump) sleepScreen(false)
  }
  return {
    name: 'Time',
    state: () => clockFace.format(clock.now()),
    progress: () => jump && (clock.now() - jump.from) / (jump.to - jump.from),
    stop() {
      stopTime()
      jump = undefined
    },
    controls: [
      { kind: 'button', name: '+ 1 minute', press: () => jumpAhead(MS_PER_MINUTE) },
      { kind: 'button', name: '+ 1 hour', press: () => jumpAhead(MS_PER_HOUR) },
      {
        kind: 'button',
        name: 'Until 7:15 in the morning',
        // Counts from the end of the pending jumps, since this one begins only then.
        press: () => jumpAhead(untilMorning(jump?.to ?? clock.now())),
      },
      { kind: 'button', name: '+ 3 weeks', press: () => jumpAhead(21 * MS_PER_DAY) },
    ],
  }
}
