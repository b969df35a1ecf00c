/*
 * Makes the cards about body movement in one night: how often the user turned over, a strip of
 * moved and still minutes, and the strength of movements. Each maker hands `whereFelt` the array
 * it depends on and one card, whose chart is a function that runs only when called. The first two
 * read the same status codes and show the same grade, while the third has an array of its own and
 * no grade.
 */
import { Move, RotateCw } from '@lucide/vue'
import { minutesOf } from '../../../devices/history/night'
import { t } from '../../../i18n'
import type { DetailedNight } from '../../../platform/server/reportRecords'
import { unitOf } from '../../../ui/texts'
import type { Card } from '../../cards/card'
import type { ChartDescription } from '../../charts/chart'
import { colours, gradeOf } from '../../levels'
import type { CardMaker } from './card'

const TURNED_OVER = 6
/** The status codes for movement, of old and new monitors. */
const MOVED = [4, 6, 34, 35]
const HIGHEST = 300

const moved = { label: 'have_body_move', colour: colours.neutral } as const
const still = { label: 'no_body_move', colour: `${colours.neutral}33` } as const

function turns(night: DetailedNight): ChartDescription {
  const { status, statusValue } = night.detail
  // Only the lowest three bits are compared, so 6 and 14 both count as turning over, while 34
  // leaves 2 and doesn't. Other minutes are 0. A turn without a size becomes null, which the text
  // of that minute shows as "--".
  const values = status.map((code, minute) => ((code & 7) === TURNED_OVER ? (statusValue[minute] ?? null) : 0))
  // One size above 3 doubles the scale: sizes up to 3 give lines at 1, 2 and 3, a size of 4 gives
  // 2, 4 and 6.
  const max = values.some((size) => size && size > 3) ? 6 : 3
  const labels = minutesOf(night, status)
  return {
    form: 'line',
    labels,
    values,
    scale: { min: 0, max, step: max / 3 },
    unit: unitOf('how_often'),
    textAt: (minute) => `${labels[minute]}  ${values[minute] ?? '--'}`,
  }
}

/** A strip with one of two colours for each minute. */
function strip(night: DetailedNight): ChartDescription {
  const { status } = night.detail
  const labels = minutesOf(night, status)
  const values = status.map((code) => Number(MOVED.includes(code)))
  // `values` are indices into this list, so still has to stay at 0 and moved at 1.
  const kinds = [still, moved]
  return {
    form: 'strip',
    labels,
    values,
    scale: { min: 0, max: 1, step: 1 },
    colourOf: (value) => kinds[value].colour,
    textAt: (minute) => `${labels[minute]}  ${t(kinds[values[minute]].label)}`,
  }
}

function strength(night: DetailedNight): ChartDescription {
  const { motionIntensityArray: values } = night.analysis
  const labels = minutesOf(night, values)
  return {
    form: 'line',
    labels,
    values,
    scale: { min: 0, max: HIGHEST, step: HIGHEST / 3 },
    words: { 0: t('weak'), [HIGHEST]: t('strong') },
    textAt: (minute) => `${labels[minute]}  ${values[minute]}`,
  }
}

/**
 * Only the length counts: a night whose minutes are all still keeps its card, and an empty array
 * gives none.
 */
const whereFelt = (values: unknown[], card: Card) => (values.length ? [card] : [])

export const turnOver: CardMaker = ({ history }) =>
  whereFelt(history.detail.status, {
    id: 'turnOver',
    icon: RotateCw,
    title: t('turn_over'),
    help: 'bodymover_intro',
    grade: gradeOf(history.analysis.bodyLevel),
    chart: () => turns(history),
  })

export const movement: CardMaker = ({ history }) =>
  whereFelt(history.detail.status, {
    id: 'movement',
    icon: Move,
    title: t('movement'),
    help: 'intro_bodymove',
    grade: gradeOf(history.analysis.bodyLevel),
    chart: () => strip(history),
    parts: [still, moved].map(({ label, colour }) => ({ label: t(label), colour })),
  })

/** Clip-on monitors also measure the strength of movements. */
export const intensity: CardMaker = ({ history }) =>
  whereFelt(history.analysis.motionIntensityArray, {
    id: 'intensity',
    icon: Move,
    title: t('movement'),
    help: 'intro_bodymove',
    chart: () => strength(history),
  })
