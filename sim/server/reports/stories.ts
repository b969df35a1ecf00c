import { models } from '../../models'
import { recordNight, type UploadedNight } from '../../sleepers/night'
import { BREATHING_PAUSE, chance, type Move, OUT_OF_BED, TURNED_OVER } from '../../sleepers/sleeper'
import { MS_PER_MINUTE } from '../../units'

/** A short description of a past night. `nightOf` computes its minutes. */
export interface Story {
  /** Milliseconds. */
  start: number
  minutes: number
  /** The monitor's `deviceType`. */
  source: number
  deviceId: string
  wakings: number
  /** The difference to the usual heart rate and breath rate. */
  heart?: number
  breath?: number
  /** The probability of such an event in each minute, 0 to 1. */
  pauses?: number
  turns?: number
  snoring?: number
  /** The sensor has measured only the breath. */
  heartless?: true
  /** The minutes in which the sensor has measured nothing. */
  gap?: [from: number, to: number]
}

function moves({ start, minutes, wakings }: Story): Move[] {
  const draw = (...of: number[]) => chance(start / MS_PER_MINUTE, ...of)
  const list: Move[] = [{ at: start, place: 'awake' }]
  const add = (minute: number, place: Move['place']) =>
    list.push({ at: start + Math.round(minute) * MS_PER_MINUTE, place })
  add(10 + 20 * draw(0), 'asleep')
  for (let waking = 1; waking <= wakings; waking++) {
    const at = (minutes * (waking + 0.5 * draw(waking, 1))) / (wakings + 1)
    add(at, 'awake')
    if (draw(waking, 2) > 0.6) {
      add(at + 1, 'away')
      add(at + 5, 'awake')
    }
    add(at + 7, 'asleep')
  }
  return list
}

/** The night as the monitor would have uploaded it. */
export function nightOf(story: Story): UploadedNight {
  const { start, minutes, source, deviceId, heart = 0, breath = 0, pauses = 0, turns = 0, snoring = 0 } = story
  const { gap, heartless } = story
  const room = { temperature: 19 + 4 * chance(start / MS_PER_MINUTE), humidity: 42 + 12 * chance(start) }
  const monitor = { deviceId, deviceType: source, room }
  const sleeper = { seed: start / MS_PER_MINUTE, moves: moves(story), turns: [], plan: [] }
  const { summary, detail } = recordNight(monitor, sleeper, start, start + minutes * MS_PER_MINUTE)
  const silent = (minute: number) => !!gap && minute >= gap[0] && minute < gap[1]
  const more = (by: number) => (rate: number, minute: number) => (silent(minute) ? 255 : rate && rate + by)
  const happens = (likely: number, minute: number, what: number) =>
    likely > 0 && chance(start / MS_PER_MINUTE, minute, what) < likely
  const status = detail.status.map((code, minute) => {
    if (code === OUT_OF_BED) return code
    if (happens(pauses, minute, 1)) return BREATHING_PAUSE
    return happens(turns, minute, 2) ? TURNED_OVER : code
  })
  return {
    summary,
    detail: {
      ...detail,
      status,
      statusValue: status.map((code, minute) => (code === TURNED_OVER ? 1 + (minute % 6) : 0)),
      heartRate: detail.heartRate.map(heartless ? () => 255 : more(heart)),
      breathRate: detail.breathRate.map(more(breath)),
      eTemp: detail.eTemp.map((degrees, minute) => (silent(minute) ? 255 : degrees)),
      eHumidity: detail.eHumidity.map((percent, minute) => (silent(minute) ? 255 : percent)),
      snoring: detail.status.map((_, minute) => (happens(snoring, minute, 3) ? 1 + (minute % 4) : 0)),
    },
  }
}

/** The bedtime, some evenings ago. Until 8:00 "yesterday evening" is the one before. */
export function evening(now: number, daysAgo = 1): number {
  const date = new Date(now - 8 * 60 * MS_PER_MINUTE)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - daysAgo, 22, 40).getTime()
}

/** The sample for users without nights. */
export const sampleNight = (now: number): Story => ({
  start: evening(now),
  minutes: 460,
  source: models.R600.code,
  deviceId: '0',
  wakings: 2,
})
