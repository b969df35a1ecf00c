import { clockOf } from '../../platform/time/timeOfDay'
import { MINUTES_PER_DAY } from '../../platform/time/units'

/** Possible steps between two times, in minutes. */
const STEPS = [5, 10, 15, 30, 60, 120, 180, 240, 360, 720]

function minutesOf(clock: string) {
  const [hours, minutes] = clock.split(':').map(Number)
  return 60 * hours + minutes
}

/** Minutes from one time to the next. Where the clocks change it may be another, so two distances are compared. */
function distanceOf([first, second = first, third = second]: number[]) {
  const distances = [second - first, third - second].map((minutes) => (minutes + MINUTES_PER_DAY) % MINUTES_PER_DAY)
  return distances.sort((one, other) => one - other).find(Boolean) ?? 1
}

/** Round times at equal distances for the axis, as many as fit. A time may be between two values. */
export function roundTimes(labels: string[], room: number) {
  const minutes = labels.map(minutesOf)
  const [first] = minutes
  const every = distanceOf(minutes)
  const last = first + every * (labels.length - 1)
  const timesOf = (step: number) => {
    const times = []
    for (let time = step * Math.ceil(first / step); time <= last; time += step) times.push((time - first) / every)
    return times
  }
  return {
    places: STEPS.map(timesOf).find(({ length }) => length <= room) ?? [],
    nameAt(place: number) {
      const before = Math.floor(place)
      return clockOf(Math.round(minutes[before] + every * (place - before)))
    },
  }
}

/** The labels of days for the axis: every so many days, or a multiple of that if there isn't enough room. */
export function dayNames(labels: string[], every: number, room: number) {
  let step = every
  // A very long name leaves no room at all, but the first day keeps its label.
  while (labels.length / step > Math.max(1, room)) step += every
  return {
    places: labels.map((_, day) => day).filter((day) => day % step === 0),
    nameAt: (day: number) => labels[day] ?? '',
  }
}
