import { modelOf } from '../models'
import { fileAddress, pictureAddress } from './files'

const PHONE = -1

const sleeping = Array.from({ length: 8 }, (_, track) => `Sleeping_music_0${track + 1}`)
const waking = ['default_phone_alarm_music_name', 'music_list_2', 'music_list_4']

/** `name` is the key of a title that the app translates. */
const tracks = (first: number, names: string[]) => names.map((name, place) => ({ seqid: first + place, name }))

const silent = { alarm: 0, sleep: 0 }

/** The first ids of the alarm sounds and of the sleep music. The phone has no alarm sounds. */
const soundsOf = (kind: number) => (kind === PHONE ? { alarm: 0, sleep: 1 } : (modelOf(kind)?.sounds ?? silent))

function withFile({ seqid, name }: { seqid: number; name: string }) {
  const size = 2_400_000 + 1000 * (seqid % 100)
  return {
    seqid,
    name,
    filePath: fileAddress(`${seqid}.mp3`, size),
    size,
    duration: 180,
    crc32: seqid * 7919,
    type: 0,
    musicDescribe: `${name}_details`,
    // The first track comes with the app.
    isInit: seqid === 1 ? 1 : 0,
    downaload: 0,
  }
}

/** The sounds that a device of this kind has, or that the phone can download. */
export function musicOf(kind: number) {
  const { alarm, sleep } = soundsOf(kind)
  // The music pillow's alarm sounds follow its sleep music.
  const sleepNames = alarm > sleep ? sleeping.slice(0, alarm - sleep) : sleeping
  return {
    allMusicClock: alarm ? tracks(alarm, waking) : [],
    allMusicSleep: sleep ? tracks(sleep, sleepNames).map(withFile) : [],
  }
}

export function albumsOf(kind: number) {
  const { allMusicSleep } = musicOf(kind)
  const half = Math.ceil(allMusicSleep.length / 2)
  const album = (albumName: string, localMusic: object[]) => ({
    albumName,
    indexPic: pictureAddress('night'),
    localMusic,
  })
  return { recordList: [album('Piano', allMusicSleep.slice(0, half)), album('Nature', allMusicSleep.slice(half))] }
}
