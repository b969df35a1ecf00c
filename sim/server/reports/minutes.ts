import type { UploadedNight } from '../../sleepers/night'

/** A night minute by minute, whichever monitor recorded it. */
export interface Minutes {
  heartRate: number[]
  breathRate: number[]
  status: number[]
  statusValue: number[]
  eTemp: number[]
  eHumidity: number[]
  /** 0 none to 4 very loud; only the motion bed listens. */
  snoring: number[]
}

/** What a monitor says of a minute; other codes carry further bits above these. */
export const BREATHING_PAUSE = 2
export const MOVED = 4
export const OUT_OF_BED = 5
export const TURNED_OVER = 6

/** No sensor answers 0 or 255. */
export const measured = (value: number) => value > 0 && value < 255

/** Under other names, or not at all: lists that a monitor doesn't have come empty. */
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

/** How many stretches of the list fit, however long each is. */
export const stretches = <T>(list: T[], fits: (entry: T) => boolean) =>
  list.filter((entry, place) => fits(entry) && !(place && fits(list[place - 1]))).length
