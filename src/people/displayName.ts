import type { UserRecord } from '../store/records'
import { withoutPrefix } from './accountName'

const LONGEST = 16

/** The server hides part of a nickname that was made from a phone number. */
const isHidden = (nickname: string) => nickname.includes('*******')

/** The user's name on their own pages. */
export function displayName({ nickname, email, mobile }: Pick<UserRecord, 'nickname' | 'email' | 'mobile'>): string {
  const number = withoutPrefix(mobile.slice(0, LONGEST))
  if (nickname) return isHidden(nickname) ? number : nickname.slice(0, LONGEST)
  return email.trim() ? email.slice(0, LONGEST) : number
}
