import { day, id, listOf, number, type Read, record, tableOf, text } from '../read'

/** Records of people and texts, as the server sends them. */

/** The server may send a blank if there is no address. */
const email = (given: unknown) => text(given)?.trim() ?? ''

/** All fields are text, also the numbers. */
export const user = record({
  userId: id,
  nickname: '',
  email,
  /** "+86 13800001111" */
  mobile: '',
  gender: '',
  /** "1990-05-12"; a new account has none. */
  birthday: (given: unknown) => day(given) ?? '',
  avatar: '',
  height: '',
  weight: '',
})
export type ServerUser = Read<typeof user>

/** What users enter about themselves. */
export const profile = record({}, { nickname: text, gender: text, birthday: day, height: text, weight: text })
export type Profile = Read<typeof profile>

const userExt = record(
  {},
  {
    sleepTime: text,
    wakeupTime: text,
    weightType: text,
    heightType: text,
    targetOfSleep: text,
    temperatureType: text,
    timeType: text,
  },
)

export const login = record({ user }, { sid: id, userExt })
export type LoginRecord = Read<typeof login>

export const reminder = record({
  /** 0: switched off. */
  flag: number,
  hour: number,
  minute: number,
  weekday: '',
})
export type SleepReminderRecord = Read<typeof reminder>

/** Another user's nickname. It may be an account name, which has up to 64 letters. A longer one would fill the page. */
export const nickname = (given: unknown) => (text(given) ?? '').slice(0, 64)

export const friend = record(
  { userId: number, nickname, remarkName: '', avatar: '', gender: 0, email, mobile: '' },
  {
    /** The name that the app shows. The app adds it, not the server. */
    showName: text,
  },
)
export type FriendRecord = Read<typeof friend>

export const helpDocuments = record({ descriptions: listOf(record({ type: id, content: id })) })

/** Texts from the server, by language and key ("en_us", "R600_pname"). Most are product names. */
export const pageDescription = record({ copyinfo: tableOf(tableOf(text)) })

export const track = record({
  /** Identifies the track on the server, on the phone and in its player. */
  seqid: number,
  /** A key of the catalogue. */
  name: '',
  /** The address from which the phone can download the file. */
  filePath: '',
})
export type MusicTrack = Read<typeof track>

/** The sounds of a kind of device: for alarms, and for falling asleep. */
export const deviceSounds = record({ allMusicClock: listOf(track), allMusicSleep: listOf(track) })

export const album = record(
  { albumName: '', indexPic: '', localMusic: listOf(track) },
  /** 0 or missing: tracks can be downloaded one by one. */
  { playMode: number },
)
export type MusicAlbum = Read<typeof album>

/** A tip for better sleep, with a page that tells more. */
export const advice = record(
  {
    tips: '',
    content: '',
    /** How the page is opened. */
    contentStatus: 0,
  },
  { imageUrl: id },
)
export type HomeAdvice = Read<typeof advice>
