import { fileAddress, pictureAddress } from './files'

const sleeping = Array.from({ length: 8 }, (_, track) => `Sleeping_music_0${track + 1}`)
const waking = ['default_phone_alarm_music_name', 'music_list_2', 'music_list_4']

/** The app knows the titles: `name` is the key of one. */
const tracks = (first: number, names: string[]) => names.map((name, place) => ({ seqid: first + place, name }))

/** First numbers of the alarm sounds and of the sleep music, by kind of device. */
const lists: Record<number, { clock?: number; sleep?: number }> = {
  [-1]: { sleep: 1 },
  11: { clock: 31001, sleep: 30001 },
  24: { clock: 31001, sleep: 30001 },
  25: { clock: 31073, sleep: 31081 },
  29: { clock: 31073, sleep: 31081 },
  41: { clock: 31051, sleep: 31051 },
  45: { clock: 31051, sleep: 31051 },
  53: { clock: 31073, sleep: 31094 },
  20490: { clock: 31166, sleep: 31163 },
}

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

/** The sounds that a device of this kind has, or that the phone can fetch. */
export function musicOf(kind: number) {
  const { clock, sleep } = lists[kind] ?? {}
  // Three of a pillow's numbers are its alarm sounds.
  const sleepNames = kind === 20490 ? sleeping.slice(0, 3) : sleeping
  return {
    allMusicClock: clock ? tracks(clock, waking) : [],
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
