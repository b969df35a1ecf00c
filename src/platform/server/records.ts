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

export interface MusicTrack {
  /** The track's number here, on the phone and in its player. */
  seqid: number
  /** A key of the catalogue. */
  name: string
  /** Where the phone can fetch the file. */
  filePath: string
}

export interface MusicAlbum {
  albumName: string
  indexPic: string
  localMusic?: MusicTrack[]
}

/** A tip for better sleep, with a page that tells more. */
export interface HomeAdvice {
  imageUrl?: string
  tips: string
  content: string
  /** How the page is opened. */
  contentStatus: number | string
}

/** What the server wants to be seen on the home page: of each type at most the last entry counts. 4 is the advice. */
export interface HomeFlowItem {
  type: number | string
  data: HomeAdvice
}
