import { day, id, listOf, number, type Read, record, tableOf, text } from '../read'

/** Records of people and texts, as the server sends them. */

/** Without an address a blank may stand there. */
const email = (given: unknown) => text(given)?.trim() ?? ''

/** All of it is text here, numbers included. */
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

/** What the user has told of themselves. */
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

export const friend = record(
  { userId: number, nickname: '', remarkName: '', avatar: '', gender: 0, email, mobile: '' },
  {
    /** The name under which the app lists the friend; not the server's. */
    showName: text,
  },
)
export type FriendRecord = Read<typeof friend>

export const helpDocuments = record({ descriptions: listOf(record({ type: id, content: id })) })

/** The server's own texts by language, product names above all: "en_us", "R600_pname". */
export const pageDescription = record({ copyinfo: tableOf(tableOf(text)) })

export const track = record({
  /** The track's number here, on the phone and in its player. */
  seqid: number,
  /** A key of the catalogue. */
  name: '',
  /** Where the phone can fetch the file. */
  filePath: '',
})
export type MusicTrack = Read<typeof track>

/** What a kind of device can play: to wake somebody, and for somebody who falls asleep. */
export const deviceSounds = record({ allMusicClock: listOf(track), allMusicSleep: listOf(track) })

export const album = record(
  { albumName: '', indexPic: '', localMusic: listOf(track) },
  /** Missing tracks can be fetched one by one where it is 0, or not told. */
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
