import { dateFormat } from '../platform/time/dateFormat'

const USUAL_AGE = 25

/** The form that the server expects. */
export const formatDate = (date: Date) => dateFormat(date, 'yyyy-MM-dd')

/** The age in whole years, and at least 1. */
export function dateStrToAge(birthday: string): number {
  const [year, month, day] = birthday.split('-').map(Number)
  const today = new Date()
  const [thisMonth, thisDay] = [today.getMonth() + 1, today.getDate()]
  const hadBirthday = thisMonth > month || (thisMonth === month && thisDay >= day)
  return Math.max(1, today.getFullYear() - year - (hadBirthday ? 0 : 1))
}

/** Where the picker starts if there is no birthday yet. */
export function defaultBirthDate(): Date {
  const date = new Date()
  date.setFullYear(date.getFullYear() - USUAL_AGE)
  return date
}
