import { grade } from './grade'

export type Factor = 'duration' | 'fallingAsleep' | 'depth' | 'wakings' | 'breathing'

/** The values that make the score. Times in minutes, shares in percent. */
interface Sleep {
  asleep: number
  asleepTime: number
  deep: number
  wakings: number
  outOfBed: number
  ahIndex: number
}

const hours = (minutes: number) => `${Math.floor(minutes / 60)}h${minutes % 60}min`

/** The points that each factor takes off the score, with the measured value. */
export function deductions({ asleep, asleepTime, deep, wakings, outOfBed, ahIndex }: Sleep) {
  const all: [Factor, mark: number, param: string][] = [
    ['duration', Math.min(40, Math.ceil((480 - asleep) / 12)), hours(asleep)],
    ['fallingAsleep', Math.min(10, Math.ceil((asleepTime - 30) / 5)), hours(asleepTime)],
    ['depth', Math.min(15, 20 - deep), `${deep}%`],
    ['wakings', Math.min(30, 3 * (wakings - 1) + outOfBed), String(wakings)],
    ['breathing', grade(ahIndex, { 0: 0, 5: 4, 15: 9, 30: 15 }), String(ahIndex)],
  ]
  return all.filter(([, mark]) => mark > 0)
}
