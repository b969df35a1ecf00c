import { chance } from '../sleepers/sleeper'
import type { Nights } from './nights'
import { evening, type Story } from './reports/stories'

const MINUTE = 60_000

/** Six weeks on a mattress: mostly calm, sometimes restless, and now and then away from home. */
export function usualNights(nights: Nights, userId: number, now: number) {
  for (let day = 45; day > 0; day--) {
    const draw = (what: number) => chance(userId, day, what)
    if (day % 8 === 5) continue
    const restless = day % 9 === 4
    nights.remember(userId, {
      start: evening(now, day) + Math.floor(60 * draw(1) - 20) * MINUTE,
      minutes: 410 + Math.floor(70 * draw(2)),
      source: 38,
      deviceId: '38000001',
      wakings: restless ? 9 : 1 + Math.floor(3 * draw(3)),
      heart: Math.floor(9 * draw(4)) + (restless ? 6 : -4),
      breath: Math.floor(3 * draw(5)) - 1,
    })
  }
}

type Special = Partial<Story> & Pick<Story, 'source'>

/** Newest first. Together they show every card, every level and every gap that a report can have. */
const specialNights: Special[] = [
  { source: 58, snoring: 0.1 },
  { source: 20489, heart: -16, breath: -4, wakings: 1 },
  { source: 58, snoring: 0.02, heart: 16, breath: 10 },
  { source: 38, pauses: 0.12, gap: [150, 190] },
  { source: 17, turns: 0.1, gap: [0, 200] },
  { source: 58, snoring: 0.6, heart: 70, pauses: 0.8, wakings: 12 },
  { source: 37, turns: 0.18, breath: 14 },
  { source: 52, heart: 50, pauses: 0.35 },
  { source: 38, minutes: 130 },
  { source: 58, snoring: 0.2, wakings: 7 },
  { source: 20489, gap: [20, 450] },
  { source: 58 },
  { source: 10, minutes: 170 },
  { source: 38, minutes: 290, wakings: 5 },
]

/** Nights with many monitors; each has the number of its kind. */
export function manyMonitors(nights: Nights, userId: number, now: number) {
  for (const [place, special] of specialNights.entries()) {
    const deviceId = `${special.source}000009`
    nights.remember(userId, { start: evening(now, place + 1), minutes: 460, deviceId, wakings: 2, ...special })
  }
  // A nap on the day of the newest night.
  const nap = { start: evening(now) - 8 * 60 * MINUTE, minutes: 45, source: 38, deviceId: '38000009', wakings: 0 }
  nights.remember(userId, nap)
}
