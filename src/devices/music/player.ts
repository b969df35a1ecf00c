import { watch } from 'vue'
import { phone } from '../../platform/bridge/phone'
import type { PlayList } from '../../platform/bridge/topics'
import { api } from '../../platform/server/client'
import type { MusicAlbum, MusicTrack } from '../../platform/server/records'
import { readPlayer } from '../../store/followPhone'
import { useRoot } from '../../store/root'
import { DEVICE_TYPE_PHONE } from '../kinds/codes'
import { onAsleep } from './asleep'
import { assistTimerManager } from './assistTimer'
import { sleepMusicOf } from './deviceMusic'
import { restartStopTimer } from './stopRule'
import { downloadMusic, isOnPhone } from './tracks'

const CHANNEL = 10_000

export const trackFile = (id: number) => `/music/${id}`

/** 0: starts again after the last track. */
const modeOf = (loops: boolean) => (loops ? 0 : 1)

function playList(currentID: number): PlayList {
  const { musicLoops, systemVolume } = useRoot()
  // The tracks that are on the phone already.
  const data = downloadMusic(currentID).map(({ seqid }) => ({
    id: seqid,
    type: 0 as const,
    url: trackFile(seqid),
    rootPathType: 1 as const,
  }))
  return { data, currentID, audioListID: 1, mode: modeOf(musicLoops), volume: systemVolume }
}

/** Gives the phone's player the current list of downloaded tracks. */
export const updatePlayList = () =>
  phone.ask('audioPlay/updateAudioPlayEnvironment', playList(useRoot().musicInfo.musicId))

async function askAlbums(): Promise<MusicAlbum[] | undefined> {
  const answer = await api.getAlbumsPtoB({ deviceType: DEVICE_TYPE_PHONE, channelId: CHANNEL })
  return answer.ok ? answer.data.recordList : undefined
}

const askList = sleepMusicOf(DEVICE_TYPE_PHONE)

/** Loads the phone's music in albums, or as one list, which is an album without a name. */
async function loadAlbums(inAlbums: boolean) {
  const store = useRoot()
  const isLoaded = store.albumList.some(({ albumName }) => Boolean(albumName) === inAlbums)
  if (isLoaded) return
  store.albumList = (await (inAlbums ? askAlbums() : askList())) ?? store.albumList
}

/** Notes which tracks are on the phone. */
export async function checkFiles() {
  const tracks = useRoot().albumList.flatMap(({ localMusic }) => localMusic)
  const ids = [...new Set(tracks.map(({ seqid }) => seqid))]
  if (!ids.length) return
  const data = ids.map((id) => ({ id, rootPathType: 1 as const, filePath: trackFile(id) }))
  const answer = await phone.ask('file/exist', { data })
  if (!answer.ok) return
  useRoot().musicInfo.downloaded = ids.filter((_, place) => answer.data.data[place]?.exist === 1)
  updatePlayList()
}

/**
 * Loads the state of the player, the albums, and which tracks are on the phone. What can't be loaded stays as it was.
 */
export async function loadMusicInfo(inAlbums = true) {
  if (!(await readPlayer())) return
  await loadAlbums(inAlbums)
  await checkFiles()
}

/** Stops the phone's music, because a device plays now. */
export async function stopPhoneMusic() {
  if ((await readPlayer()) && useRoot().musicInfo.playing) assistTimerManager.stop()
}

/** Plays a downloaded track, until the user sleeps or the chosen time is over. */
export async function playPhoneMusic({ seqid }: MusicTrack) {
  const { musicInfo } = useRoot()
  /** The user has paused the music before the phone has answered. */
  let isPaused = false
  const end = watch(
    () => musicInfo.playing,
    (playing) => {
      isPaused = !playing
    },
    { flush: 'sync' },
  )
  const answering = phone.ask('audioPlay/play', playList(seqid))
  // Doesn't wait for the answer: if that is lost, the music still has to end.
  restartStopTimer()
  const answer = await answering
  end()
  if (!answer.ok || isPaused) return answer
  // Some phones send no notice of it.
  Object.assign(musicInfo, { playing: true, musicId: seqid })
  return answer
}

/** Switches to another album, and plays its first downloaded track. Without one the music stops. */
export async function changeAlbum({ localMusic }: MusicAlbum) {
  const { musicInfo } = useRoot()
  const first = localMusic.find(isOnPhone)
  if (first) return playPhoneMusic(first)
  const answer = await assistTimerManager.stop()
  if (answer.ok && localMusic.length) musicInfo.musicId = localMusic[0].seqid
  return answer
}

export async function changeMode(loops: boolean) {
  const mode = modeOf(loops)
  const answer = await phone.ask('audioPlay/mode', { mode })
  if (!answer.ok) return answer
  useRoot().musicLoops = loops
  return answer
}

/** The volume of the whole phone. */
export async function changeVolume(volume: number) {
  const answer = await phone.ask('audioPlay/setVolume', { volume })
  if (answer.ok) useRoot().systemVolume = volume
  return answer
}

function stopMusicIfNeed(always: boolean) {
  const { musicInfo, sleepConfig } = useRoot()
  if (musicInfo.playing && (always || sleepConfig.sleepFlag)) assistTimerManager.stop()
}
onAsleep(stopMusicIfNeed)
