import { watch } from 'vue'
import { phone } from '../../platform/bridge/phone'
import type { PlayList } from '../../platform/bridge/topics'
import { api } from '../../platform/server/client'
import type { MusicTrack } from '../../platform/server/records'
import { DEVICE_TYPE_PHONE } from '../kinds/codes'
import { notePlayer } from '../store/phoneState'
import { useRoot } from '../store/root'
import { onAsleep } from './asleep'
import { assistTimerManager } from './assistTimer'
import { albumTracks, downloadMusic } from './tracks'

/** After the last track the first one plays. */
const LOOP = 0
/** Minutes after which the music ends if nobody was found asleep. */
const LONGEST = 45
const CHANNEL = 10_000

export const trackFile = (id: number) => `/music/${id}`

function playList(currentID: number): PlayList {
  const data = downloadMusic().map(({ seqid }) => ({
    id: seqid,
    type: 0 as const,
    url: trackFile(seqid),
    rootPathType: 1 as const,
  }))
  return { data, currentID, audioListID: 1, mode: LOOP, volume: useRoot().systemVolume }
}

/** Lets the player go on with the tracks that the phone has by now. */
export const updatePlayList = () =>
  phone.ask('audioPlay/updateAudioPlayEnvironment', playList(useRoot().musicInfo.musicId))

async function loadAlbums() {
  const store = useRoot()
  if (store.albumList.length) return
  const answer = await api.getAlbumsPtoB({ deviceType: DEVICE_TYPE_PHONE, channelId: CHANNEL })
  if (answer.ok) store.albumList = answer.data.recordList
}

async function checkFiles() {
  const ids = albumTracks().map(({ seqid }) => seqid)
  if (!ids.length) return
  const data = ids.map((id) => ({ id, rootPathType: 1 as const, filePath: trackFile(id) }))
  const answer = await phone.ask('file/exist', { data })
  if (!answer.ok) return
  useRoot().musicInfo.downloaded = ids.filter((_, place) => answer.data.data[place]?.exist === 1)
  updatePlayList()
}

async function askPlayer(): Promise<boolean> {
  const player = await phone.ask('audioPlay/info')
  if (player.ok) notePlayer(player.data)
  return player.ok
}

/** What the phone plays, what it could play, and what of that it has. What can't be told stays as it was. */
export async function loadMusicInfo() {
  if (!(await askPlayer())) return
  await loadAlbums()
  await checkFiles()
}

/** Sleep music comes from a device now. */
export async function leaveMusicToDevice() {
  if ((await askPlayer()) && useRoot().musicInfo.playing) assistTimerManager.stop()
}

/** Plays a track that the phone has, until the user sleeps or the chosen time is over. */
export async function playPhoneMusic({ seqid }: MusicTrack) {
  const { musicInfo, sleepConfig } = useRoot()
  /** Whoever pauses it before the answer has come wants silence. */
  let isPaused = false
  const end = watch(
    () => musicInfo.playing,
    (playing) => {
      isPaused = !playing
    },
    { flush: 'sync' },
  )
  const answer = await phone.ask('audioPlay/play', playList(seqid))
  end()
  if (!answer.ok || isPaused) return answer
  // Not every phone sends a notice of it.
  Object.assign(musicInfo, { playing: true, musicId: seqid })
  const { sleepFlag, sleepAidTime } = sleepConfig
  assistTimerManager.restartTimer(60 * (sleepFlag ? LONGEST : sleepAidTime), sleepFlag)
  return answer
}

function stopMusicIfNeed(always: boolean) {
  const { musicInfo, sleepConfig } = useRoot()
  if (musicInfo.playing && (always || sleepConfig.sleepFlag)) assistTimerManager.stop()
}
onAsleep(stopMusicIfNeed)
