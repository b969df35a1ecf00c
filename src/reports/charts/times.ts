import { clockOf } from '../../platform/time/timeOfDay'

const DAY = 24 * 60
/** Minutes between two times, counted from midnight: from an hour on they are full hours. */
const STEPS = [5, 10, 15, 30, 60, 120, 180, 240, 360]

function minutesOf(clock: string) {
  const [hours, minutes] = clock.split(':').map(Number)
  return 60 * hours + minutes
}

/** Round times at even distances below a chart, as many as have room. One may fall between two places. */
export function roundTimes(labels: string[], room: number) {
  const [begin = '', next = begin] = labels
  const first = minutesOf(begin)
  const every = (minutesOf(next) - first + DAY) % DAY || 1
  const last = first + every * (labels.length - 1)
  const timesOf = (step: number) => {
    const times = []
    for (let time = step * Math.ceil(first / step); time <= last; time += step) times.push((time - first) / every)
    return times
  }
  return {
    places: STEPS.map(timesOf).find(({ length }) => length <= room) ?? [],
    nameAt: (place: number) => clockOf(Math.round(first + every * place)),
  }
}

/** Names of days below a chart: each so many of them, or a multiple of that where there is room for fewer. */
export function dayNames(labels: string[], every: number, room: number) {
  let step = every
  while (labels.length / step > room) step += every
  return {
    places: labels.map((_, day) => day).filter((day) => day % step === 0),
    nameAt: (day: number) => labels[day] ?? '',
  }
}
