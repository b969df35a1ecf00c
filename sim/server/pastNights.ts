import { identityOf, type Kind } from '../models'
import { chance } from '../sleepers/sleeper'
import { MS_PER_MINUTE } from '../units'
import type { Nights } from './nights'
import { evening, type Story } from './reports/stories'

function on(kind: Kind, count = 1) {
  const { deviceType, deviceId } = identityOf(kind, count)
  return { source: deviceType, deviceId }
}

/** Six weeks on a mattress: mostly calm nights, some restless ones, and some missing. */
export function usualNights(nights: Nights, userId: number, now: number) {
  for (let day = 45; day > 0; day--) {
    const draw = (what: number) => chance(userId, day, what)
    if (day % 8 === 5) continue
    const restless = day % 9 === 4
    nights.remember(userId, {
      start: evening(now, day) + Math.floor(60 * draw(1) - 20) * MS_PER_MINUTE,
      minutes: 410 + Math.floor(70 * draw(2)),
      ...on('R600'),
      wakings: restless ? 9 : 1 + Math.floor(3 * draw(3)),
      heart: Math.floor(9 * draw(4)) + (restless ? 6 : -4),
      breath: Math.floor(3 * draw(5)) - 1,
    })
  }
}

type Special = Partial<Story> & { kind: Kind }

/** Newest first. Together they cover every card, every level and every gap of a report. */
const specialNights: Special[] = [
  { kind: 'FJR350', snoring: 0.1 },
  { kind: 'K650TVS3', heart: -16, breath: -4, wakings: 1 },
  { kind: 'FJR350', snoring: 0.02, heart: 16, breath: 10 },
  { kind: 'R600', pauses: 0.12, gap: [150, 190] },
  { kind: 'TULME2T', turns: 0.1, gap: [0, 200] },
  { kind: 'FJR350', snoring: 0.6, heart: 70, pauses: 0.8, wakings: 12 },
  { kind: 'K650TVS2', turns: 0.18, breath: 14 },
  { kind: 'R645W', heart: 50, pauses: 0.35 },
  { kind: 'R600', minutes: 130 },
  { kind: 'FJR350', snoring: 0.2, wakings: 7 },
  { kind: 'K650TVS3', gap: [20, 450] },
  { kind: 'FJR350' },
  { kind: 'TULME', minutes: 170 },
  { kind: 'R600', minutes: 290, wakings: 5 },
]

/** Nights with many kinds of monitors. None of these devices exists in the world. */
export function manyMonitors(nights: Nights, userId: number, now: number) {
  for (const [place, { kind, ...special }] of specialNights.entries()) {
    nights.remember(userId, { start: evening(now, place + 1), minutes: 460, wakings: 2, ...on(kind, 9), ...special })
  }
  // A nap on the day of the newest night.
  const nap = { start: evening(now) - 8 * 60 * MS_PER_MINUTE, minutes: 45, wakings: 0, ...on('R600', 9) }
  nights.remember(userId, nap)
}

/** Kinds of weeks. Together they cover every comment and every gap of a weekly report. */
const specialWeeks: (Special & { only?: number })[] = [
  { kind: 'FJR350', minutes: 520, wakings: 0 },
  { kind: 'FJR350', minutes: 330, wakings: 7, snoring: 0.3, pauses: 0.1 },
  { kind: 'K650TVS3', minutes: 620, heart: -18, breath: -5 },
  { kind: 'FJR350', minutes: 400, wakings: 12, heart: 55, breath: 12, snoring: 0.7, pauses: 0.7 },
  { kind: 'R600', only: 3 },
  { kind: 'FJR350', heartless: true, pauses: 0.35 },
  { kind: 'FJR350', gap: [60, 350] },
]

/** Nights of more than a year, with a gap in between. */
export function longHistory(nights: Nights, userId: number, now: number) {
  const today = (new Date(evening(now, 0)).getDay() + 6) % 7
  for (let day = 430; day > 0; day--) {
    const weekday = (7 + today - (day % 7)) % 7
    const { kind, only = weekday, ...special } = specialWeeks[Math.ceil((day - today) / 7) % specialWeeks.length]
    if (weekday !== only || (day > 150 && day < 230)) continue
    const late = chance(userId, day) * (day % 3 ? 30 : 200) * MS_PER_MINUTE
    nights.remember(userId, { start: evening(now, day) + late, minutes: 460, wakings: 2, ...on(kind, 9), ...special })
  }
}
