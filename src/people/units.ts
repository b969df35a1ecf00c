import { type TextKey, t, unchecked } from '../i18n'

/** A person's gender and units are the codes 1 and 2. Any other code counts as 1. */
export type Code = 1 | 2
export const readCode = (given: string | number): Code => (Number(given) === 2 ? 2 : 1)

const textOf = (texts: [TextKey, TextKey]) => (code: number) => t(texts[readCode(code) - 1])

export const getGenderStr = textOf(['userinfo_man', 'userinfo_female'])
export const temperatureTypeStr = textOf([unchecked('℃'), unchecked('℉')])

/** Height or weight. The app stores it in the first of its two units: centimetres or kilograms. */
export interface Measure {
  unitText: (unit: number) => string
  /** First and last step on the wheel of each unit. */
  wheels: Record<Code, [first: number, last: number]>
  /** Converts to and from the steps of the second unit: inches or pounds. */
  toSteps: (value: number) => number
  fromSteps: (steps: number) => number
  written: (steps: number) => string
}

const INCH = 2.54
const POUND = 0.454

export const height: Measure = {
  unitText: textOf(['cm', 'footin']),
  wheels: { 1: [100, 230], 2: [39, 91] },
  toSteps: (centimetres) => Math.floor(centimetres / INCH),
  // The nearest whole centimetre that reads as the same inch again.
  fromSteps: (inches) => Math.ceil(inches * INCH),
  written: (inches) => `${Math.floor(inches / 12)}'${inches % 12}''`,
}

export const weight: Measure = {
  unitText: textOf(['kg', 'pound']),
  wheels: { 1: [20, 250], 2: [44, 551] },
  toSteps: (kilograms) => Math.round(kilograms / POUND),
  fromSteps: (pounds) => pounds * POUND,
  written: String,
}

export const stepAt = (measure: Measure, value: number, unit: Code) =>
  unit === 2 ? measure.toSteps(value) : Math.round(value)

export const valueAt = (measure: Measure, step: number, unit: Code) => (unit === 2 ? measure.fromSteps(step) : step)

const stepText = (measure: Measure, step: number, unit: Code) => (unit === 2 ? measure.written(step) : String(step))

/** "168cm", or "5'6''ft,in". */
export const measureText = (measure: Measure, value: number, unit: Code) =>
  stepText(measure, stepAt(measure, value, unit), unit) + measure.unitText(unit)

/** All rows of a unit's wheel. */
export function wheelRows(measure: Measure, unit: Code) {
  const [first, last] = measure.wheels[unit]
  return Array.from({ length: last - first + 1 }, (_, place) => {
    const value = first + place
    return { value, text: stepText(measure, value, unit) }
  })
}
