/** Records as the server sends them. Numbers may arrive as text. */

export interface ServerUser {
  userId: number | string
  nickname?: string
  email?: string
  mobile?: string
  gender?: number | string
  /** Date and time; a new account has none. */
  birthday?: string
  avatar?: string
  height?: number | string
  weight?: number | string
}

export interface ServerUserExt {
  sleepTime?: string
  wakeupTime?: string
  weightType?: number | string
  heightType?: number | string
  targetOfSleep?: number | string
  temperatureType?: number | string
  timeType?: number | string
}

export interface LoginRecord {
  sid?: string
  user: ServerUser
  userExt?: ServerUserExt
}

export interface SleepReminderRecord {
  /** 0: switched off. */
  flag: number | string
  hour: number | string
  minute: number | string
  weekday: string
}

export interface FriendRecord {
  userId: number
  nickname: string
  remarkName: string
  avatar: string
  gender: number
  email: string
  mobile: string
  /** The name under which the app lists the friend; not the server's. */
  showName?: string
}

export interface HelpDocuments {
  version: string
  descriptions: { type: string; content: string }[]
}

/** The server's own texts by language, product names above all. */
export interface PageDescription {
  copyinfo: Record<string, Record<string, string>>
}
