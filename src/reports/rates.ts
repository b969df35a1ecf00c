import { t } from '../i18n'
import type { Part } from './cards/card'
import { usualDot } from './levels'

const MAN = 1

/** The unit, the normal range and the scale of a rate. */
export interface Rate {
  unit: string
  usual: [low: number, high: number]
  /** The step of the scale. */
  step: number
}

export const heartRate = (): Rate => ({ unit: t('heartrate_unit'), usual: [45, 100], step: 50 })

export const breathRate = (gender?: number): Rate => ({
  unit: t('breathrate_unit'),
  usual: gender === MAN ? [10, 20] : [12, 22],
  step: 10,
})

export const usualPart = ({ usual, unit }: Rate): Part => ({
  label: `${t('normal')} ${usual.join('~')}${unit}`,
  colour: usualDot,
})
