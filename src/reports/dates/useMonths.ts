/*
 * Keeps the month that a calendar shows and derives its title and the names of both neighbours
 * from it. `turn` replaces the month, and the computed texts follow.
 */
import { computed, ref } from 'vue'
import { monthTitle } from '../../devices/history/nightDate'
import { dateFormat } from '../../platform/time/dateFormat'
import { stringToDate } from '../../platform/time/spans'
import { monthFrom } from './month'

export const shortWeekdays = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const

const titleOf = (month: Date) => monthTitle(dateFormat(month, 'yyyy-MM-dd'))

/** A calendar of months. It opens at the month of `shown`. */
export function useMonths(shown: string) {
  const month = ref(monthFrom(stringToDate(shown)))
  return {
    month,
    title: computed(() => titleOf(month.value)),
    turns: computed(() => ([-1, 1] as const).map((by) => ({ by, name: titleOf(monthFrom(month.value, by)) }))),
    // `by` counts months and may cross a year: -1 in January gives December before it.
    turn(by: number) {
      month.value = monthFrom(month.value, by)
    },
  }
}
