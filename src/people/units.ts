import { t } from '../i18n'

/** A person's gender and units are the codes 1 and 2, each with its text. Any other code counts as 1. */
const GENDERS = ['userinfo_man', 'userinfo_female']
const HEIGHT_UNITS = ['cm', 'footin']
const WEIGHT_UNITS = ['kg', 'pound']
const TEMPERATURE_SIGNS = ['℃', '℉']

const INCH = 2.54
const POUND = 0.454
/** Centimetres and kilograms. */
const HEIGHTS = [100, 230]
const WEIGHTS = [20, 250]

const textOf = (texts: string[]) => (code: number) => t(texts[code === 2 ? 1 : 0])
const codeOf = (texts: string[]) => (text: string) => (text === t(texts[1]) ? 2 : 1)

export const getGenderStr = textOf(GENDERS)
export const genderStrToNumer = codeOf(GENDERS)
export const getHeightUnionStr = textOf(HEIGHT_UNITS)
export const heightUnionStrToNumer = codeOf(HEIGHT_UNITS)
export const getWeightUnionStr = textOf(WEIGHT_UNITS)
export const weightUnionStrToNumer = codeOf(WEIGHT_UNITS)
export const temperatureTypeStr = textOf(TEMPERATURE_SIGNS)
export const temperatureStrToNumer = codeOf(TEMPERATURE_SIGNS)

/** An entry of a picker's wheel. */
export interface PickerRow {
  name: string | number
}

type Written = (value: number) => string | number

const rows = ([lowest, highest]: number[], written: Written = (value) => value) =>
  Array.from({ length: highest - lowest + 1 }, (_, place): PickerRow => ({ name: written(lowest + place) }))

const inFeet = (inches: number) => `${Math.floor(inches / 12)}'${inches % 12}''`

const rangeIn = (unit: number, range: number[]) => range.map((value) => Math.round(value / unit))

export const allHeightList = (unit: number) => (unit === 2 ? rows(rangeIn(INCH, HEIGHTS), inFeet) : rows(HEIGHTS))
export const allWeightList = (unit: number) => rows(unit === 2 ? rangeIn(POUND, WEIGHTS) : WEIGHTS)
