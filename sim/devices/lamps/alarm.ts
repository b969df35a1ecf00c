/** An alarm, as a lamp stores it. */
export interface Alarm {
  id: number
  on: boolean
  hour: number
  minute: number
  /** The sum of the weekdays: Monday is 1, Tuesday 2, Sunday 64. 0 rings once. */
  days: number
  /** Percent; 0 wakes without light. */
  brightness: number
  /** 0 wakes without a sound. */
  volume: number
  sound: number
  /** When it was set. An alarm without weekdays rings within a day after that. */
  since: number
  /** The rate of the scent that comes with it. */
  scent?: number
  /** Minutes until it ends by itself, for lamps that are told. */
  lasts?: number
  /** How often it rings again, and after how many minutes. */
  snooze?: { times: number; minutes: number }
}

const timeOn = (day: Date, later: number, { hour, minute }: Pick<Alarm, 'hour' | 'minute'>) =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate() + later, hour, minute)

/** Today and the next seven days. */
const WEEK = [0, 1, 2, 3, 4, 5, 6, 7]

/** The next time that the alarm rings after `after`, if any. */
export function nextRing(
  alarm: Pick<Alarm, 'on' | 'days' | 'hour' | 'minute' | 'since'>,
  after: number,
): number | undefined {
  if (!alarm.on) return undefined
  const begin = alarm.days ? after : alarm.since
  const isRight = (time: Date) => !alarm.days || Boolean(alarm.days & (1 << ((time.getDay() + 6) % 7)))
  const time = WEEK.map((later) => timeOn(new Date(begin), later, alarm)).find(
    (time) => time.getTime() > begin && isRight(time),
  )
  return time && time.getTime() > after ? time.getTime() : undefined
}
