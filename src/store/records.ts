import { type Read, record, text } from '../platform/read'

/** The records that a sign-in stores. */

export const loginCookie = record({}, { sid: text, remember: text })
export type LoginCookie = Read<typeof loginCookie>

export const emptyAccount = {
  /** The last login name, as sent: a mobile number with "+86 " in front. */
  lastUser: '',
  /** Lives in the phone's secure store, never in local storage. */
  password: '',
  userId: '',
}
export type UserAccount = typeof emptyAccount

export const emptyUser = {
  userId: '',
  nickname: '',
  email: '',
  mobile: '',
  gender: '',
  birthday: '',
  avatar: '',
  height: '',
  weight: '',
}
export type UserRecord = typeof emptyUser

/** As the server has them. The app itself uses only the units. */
export const emptyUserExt = {
  userId: '',
  sleepTime: '22:00',
  wakeupTime: '08:00',
  weightType: '1',
  heightType: '1',
  targetOfSleep: '',
  temperatureType: '',
  timeType: '',
}
export type UserExtRecord = typeof emptyUserExt

/** Header fields that the sign-in requests share. The phone's signing values are added to each request's copy only. */
export const emptyHeader = {
  'Accept-Language': '',
  'S-channelId': '',
  'S-appVer': '',
  'S-osVer': '',
  'S-model': '',
  'S-timezone': '',
  'S-plat': '',
  'S-status': '',
  'S-countryCode': '',
  'S-userId': '',
}
export type SharedHeader = typeof emptyHeader
