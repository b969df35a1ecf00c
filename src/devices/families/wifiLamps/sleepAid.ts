import { LIGHT_STATUS, type SleepAidCommand } from '../../../platform/kit/lampTcpApi'
import { getDeviceConfig } from '../../kinds/registry'
import { chooseTrack, sleepMusicOf } from '../../music/deviceMusic'
import { asLastEvening, eveningFrom } from '../shared/lastEvening'
import { warmColour } from '../shared/warmth'
import type { Evening, SleepAid } from '../sleepAid'
import type { WifiLamp } from './lamp'

const OPERATION = { stop: 0, change: 2, duration: 3, brightness: 4 }
const { sleepAid, alarm, off } = LIGHT_STATUS
const LOUDEST = 7
const USUAL_MINUTES = 45

export function sleepAidOf({ device: { deviceType }, link, last, mode, ready, tell, settled }: WifiLamp): SleepAid {
  const { speaker = false } = getDeviceConfig(deviceType)
  const albums = sleepMusicOf(deviceType)

  function now(): Evening {
    const does = link.state === 'connected' ? mode.value : undefined
    const music = does?.musicStatus === 1 && does.lightStatus !== alarm
    const evening = eveningFrom(last.now, music ? does : undefined)
    return { ...evening, minutes: evening.minutes || USUAL_MINUTES, light: does?.lightStatus === sleepAid, music }
  }

  const isRunning = ({ light, music }: Evening) => light || music

  const remember = (evening: Evening) => last.note(asLastEvening(evening))

  async function send(operationCode: number, evening: Evening, restarts: boolean) {
    const { light, warmth, brightness, music, track, volume, minutes } = evening
    const command: SleepAidCommand = {
      deviceType,
      operationCode,
      lightFlag: light,
      musicFlag: music,
      musicId: track,
      volume,
      brightness,
      duration: minutes,
      updateDuration: restarts,
      ...warmColour(warmth),
    }
    const does = { lightStatus: light ? sleepAid : off, musicStatus: Number(music), musicId: track, volume }
    const outcome = await tell('sleepAidOperation', command, operationCode === OPERATION.duration ? {} : does)
    if (outcome === 'done') remember(evening)
    return outcome
  }

  return {
    music: speaker ? { loudest: LOUDEST, albums } : undefined,
    get now() {
      return now()
    },
    async begin(isWanted = () => true) {
      await ready()
      const known = (speaker && (await albums())) || []
      await settled()
      const before = now()
      if (isRunning(before) || !isWanted()) return 'done'
      const track = chooseTrack(known, mode.value?.musicId ?? 0, before.track)?.seqid ?? before.track
      return send(OPERATION.change, { ...before, light: true, music: speaker, track }, true)
    },
    async set(change) {
      await ready()
      const before = now()
      const evening = { ...before, ...change }
      const [only, more] = Object.keys(change)
      // Counts from the next track on.
      if (only === 'volume' && !more && !before.music) {
        remember(evening)
        return 'done'
      }
      if (only === 'warmth' || only === 'brightness') evening.light = true
      const restarts = !isRunning(before) || change.minutes !== undefined
      if (!isRunning(evening)) return send(change.minutes ? OPERATION.duration : OPERATION.stop, evening, restarts)
      return send(only === 'brightness' && !more ? OPERATION.brightness : OPERATION.change, evening, restarts)
    },
  }
}
