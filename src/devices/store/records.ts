/** What a sign-in keeps. */

export interface LoginCookie {
  sid?: string
  remember?: string
}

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
/** The codes stay as the server sends them, as numbers or as texts. */
export type UserExtRecord = Record<keyof typeof emptyUserExt, string | number>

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
