import type { FriendRecord } from '../platform/server/records'

/** An e-mail address as the server knows it: no two separators in a row, a last label of 2 to 6 letters. */
export const ACCOUNT_EMAIL_REGEX = /^[A-Za-z0-9]+([_.-][A-Za-z0-9]+)*@([A-Za-z0-9-]+\.)+[A-Za-z]{2,6}$/

const MAINLAND_MOBILE = /^1\d{10}$/

const NEITHER = '0'
const EMAIL = '1'
const MOBILE = '2'

/** A mobile number without its prefix. */
export const withoutPrefix = (text: string) => text.split(' ').pop() ?? ''

/** "1" for an e-mail address, "2" for a mainland mobile number with or without its prefix, "0" for anything else. */
export function getTypeWithUserAccount(name: string): string {
  if (ACCOUNT_EMAIL_REGEX.test(name)) return EMAIL
  return MAINLAND_MOBILE.test(name.split(' ')[1] ?? name) ? MOBILE : NEITHER
}

/** The login name as every sign-in request sends it. */
export const loginNameOf = (typed: string) => (getTypeWithUserAccount(typed) === MOBILE ? `+86 ${typed}` : typed)

/** Hides the first characters of another person's account name. */
export function showSecretName(name: string): string {
  const word = withoutPrefix(name)
  return getTypeWithUserAccount(word) === NEITHER ? word : `XXX${word.slice(3)}`
}

/** Another user. The server doesn't tell the account names of everybody. */
type Person = Pick<FriendRecord, 'nickname'> & Partial<Pick<FriendRecord, 'remarkName' | 'email' | 'mobile'>>

/** New accounts have no nickname yet. */
const fullName = ({ nickname, email = '', mobile = '' }: Person) => nickname || email || mobile

/** The name of another person in lists, titles and questions. Empty if the app knows none. */
export const showName = (person: Person) => person.remarkName || showSecretName(fullName(person))

/** The whole nickname, unless it is an account name. */
export function showNickname(person: Person): string {
  const name = fullName(person)
  return getTypeWithUserAccount(withoutPrefix(name)) === NEITHER ? name : showSecretName(name)
}

/** Only mainland users may log in with a mobile number. */
export const isNameAllowed = (typed: string, mainland: boolean) =>
  ACCOUNT_EMAIL_REGEX.test(typed) || (mainland && MAINLAND_MOBILE.test(typed))
