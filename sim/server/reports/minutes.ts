import type { UploadedNight } from '../../sleepers/night'

/** The values of a night minute by minute, in the same form for all monitors. */
export interface Minutes {
  heartRate: number[]
  breathRate: number[]
  status: number[]
  statusValue: number[]
  eTemp: number[]
  eHumidity: number[]
  /** From 0 (none) to 4 (very loud). Only the motion bed detects it. */
  snoring: number[]
}

/** Without a sensor value it is 0 or 255. */
export const measured = (value: number) => value > 0 && value < 255

/** The names of the lists differ by monitor. A missing list becomes an empty one. */
export function minutesOf({ detail }: UploadedNight): Minutes {
  const first = (...names: string[]) => names.map((name) => detail[name]).find((list) => list?.length) ?? []
  return {
    breathRate: first('breathRate', 'data1'),
    heartRate: first('heartRate', 'data2'),
    status: first('status', 'data3'),
    statusValue: first('statusValue', 'data4'),
    eTemp: first('eTemp', 'temp'),
    eHumidity: first('eHumidity', 'hum'),
    snoring: first('snoring'),
  }
}

export const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)
export const average = (values: number[]) => (values.length ? sum(values) / values.length : 0)

/** The number of unbroken runs of entries that fit. */
export const countRuns = <T>(list: T[], fits: (entry: T) => boolean) =>
  list.filter((entry, place) => fits(entry) && !(place && fits(list[place - 1]))).length
