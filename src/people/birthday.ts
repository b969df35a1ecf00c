import { dateFormat } from '../platform/time/dateFormat'

const USUAL_AGE = 25

/** As the server takes it. */
export const formatDate = (date: Date) => dateFormat(date, 'yyyy-MM-dd')

/** Whole years, and 1 for whoever is younger. */
export function dateStrToAge(birthday: string): number {
  const [year, month, day] = birthday.split('-').map(Number)
  const today = new Date()
  const [thisMonth, thisDay] = [today.getMonth() + 1, today.getDate()]
  const hadBirthday = thisMonth > month || (thisMonth === month && thisDay >= day)
  return Math.max(1, today.getFullYear() - year - (hadBirthday ? 0 : 1))
}

/** Where a picker starts for somebody who has not told a birthday. */
export function defaultBirthDate(): Date {
  const date = new Date()
  date.setFullYear(date.getFullYear() - USUAL_AGE)
  return date
}
