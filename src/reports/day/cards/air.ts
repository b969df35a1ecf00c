/*
 * Turns the temperature and humidity readings of a night into at most two cards, each with a range
 * and a line chart. Raw values first lose their marker for a missing reading, then temperatures
 * are converted if the user wants Fahrenheit, and `readingsCard` builds both cards the same way.
 */
import { Droplets, Thermometer } from '@lucide/vue'
import { minutesOf } from '../../../devices/history/night'
import { decimal, t } from '../../../i18n'
import type { DetailedNight } from '../../../platform/server/reportRecords'
import type { Card } from '../../cards/card'
import type { ChartDescription, Scale } from '../../charts/chart'
import { extremes, whole } from '../../charts/extremes'
import type { CardMaker } from './card'

const FAHRENHEIT = 2
/**
 * Works in tenths to keep one decimal: 20.5 gives 689 / 10 = 68.9.
 */
const inFahrenheit = (degrees: number | null) => (degrees === null ? null : Math.round(18 * degrees + 320) / 10)

const NO_VALUE = 255
const readings = (values: number[]) => values.map((value) => (value === NO_VALUE ? null : value))

/** A scale around the readings with four steps. It starts at a multiple of ten. */
export function scaleAround(lowest: number, highest: number, least = Number.NEGATIVE_INFINITY): Scale {
  // Equal readings would give a scale without height if they are a multiple of ten, so they get
  // ten on both sides. 45 and 45 give 30 to 60, a step of 8 and a maximum of 62.
  const room = lowest === highest ? 10 : 0
  const min = Math.max(Math.floor((lowest - room) / 10) * 10, least)
  const top = Math.ceil((highest + room) / 10) * 10
  const step = Math.ceil((top - min) / 4)
  return { min, max: min + 4 * step, step }
}

interface Readings extends Pick<Card, 'id' | 'icon' | 'title' | 'help'> {
  unit: string
  values: (number | null)[]
  /** Formats the highest and the lowest value. */
  say: (value: number) => string
  /** The minimum of the scale. */
  least?: number
}

function readingsCard(night: DetailedNight, { values, unit, say, least, ...card }: Readings): Card[] {
  const known = values.filter((value) => value !== null)
  // Without this, Math.min and Math.max of an empty list would put infinite values into the range.
  if (!known.length) return []
  const [lowest, highest] = [Math.min(...known), Math.max(...known)]
  const chart = (): ChartDescription => {
    const labels = minutesOf(night, values)
    const scale = scaleAround(lowest, highest, least)
    const textAt = (minute: number) =>
      `${labels[minute]}  ${values[minute] == null ? '--' : decimal(values[minute])}${unit}`
    return { form: 'line', labels, values, scale, marks: extremes(values, scale, say), textAt }
  }
  const range = [lowest, highest].map(say).join('~')
  return [{ ...card, figure: `${t('range')} ${range}${unit}`, chart }]
}

/** Temperature and humidity of the bedroom. */
export const air: CardMaker = ({ history, userExt }) => {
  const { eTemp, eHumidity } = history.detail
  const isFahrenheit = userExt?.temperatureType === FAHRENHEIT
  // Markers must become null before the conversion, since 255 would turn into 491 and pass as a
  // reading.
  const degrees = readings(eTemp)
  return [
    ...readingsCard(history, {
      id: 'temperature',
      icon: Thermometer,
      title: t('room_temperature'),
      help: 'intro_temp',
      unit: isFahrenheit ? '℉' : t('temperature_unit'),
      values: isFahrenheit ? degrees.map(inFahrenheit) : degrees,
      say: isFahrenheit ? whole : decimal,
    }),
    ...readingsCard(history, {
      id: 'humidity',
      icon: Droplets,
      title: t('humidity'),
      help: 'intro_humidity',
      unit: t('humidity_unit'),
      values: readings(eHumidity),
      say: whole,
      least: 0,
    }),
  ]
}
