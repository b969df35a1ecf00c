/*
 * Turns the Bluetooth messages common to scene lamps into changes of the lamp. A handler unpacks
 * the nested blocks with `contentOf`, then writes to the lamp's state or calls its methods for
 * light, timers and alarms. Handlers wrapped in `changing` also report the new state to the
 * phones, the others change it silently or just answer.
 */
import type { LampColour } from '../../../src/platform/kit/lampColour'
import { ALARM_OPERATION, type AlarmSample, OWN_MUSIC, type SceneLampApi } from '../../../src/platform/kit/sceneLampApi'
import { Refused } from '../../faults'
import { firmwareInPieces, nearby } from '../bluetoothCommands'
import type { Commands } from '../commands'
import { contentOf } from './blocks'
import type { Lamp } from './lamp'
import type { SceneLamp } from './sceneLamp'

const IMPOSSIBLE = -1
const UNKNOWN_ALARM = 4
const MOST_ALARMS = 5
/** How often an alarm with snooze rings again. */
const SNOOZES = 2

/**
 * Picks the four channels, so that other fields of a message don't end up in the state.
 */
export const colourOf = ({ r, g, b, w }: LampColour): LampColour => ({ r, g, b, w })

/** Makes a command that changes the lamp and reports the change. */
export const changing =
  <Played extends Lamp, Sent>(change: (lamp: Played, sent: Sent) => void) =>
  (lamp: Played, sent: Sent) => {
    // `changed` takes its snapshot at once and only sends it later, so the change has to come
    // first. If the change throws, nothing is reported.
    change(lamp, sent)
    lamp.changed()
  }

/** The operations that all lamps with a scene have in common. Only the sleep aid differs. */
export const sceneCommands: Omit<Commands<SceneLamp, SceneLampApi>, 'asistSleepOperation'> = {
  ...nearby,
  ...firmwareInPieces,
  userInfo({ state }, { userId }) {
    state.userId = userId
  },
  checkTime: () => {},
  queryWorkMode: ({ mode }) => mode,
  ligthSwitchOpertaion: changing((lamp, sent) => {
    const { operation, brightness, lightMode } = sent
    // Only the light goes out. Unlike `darken`, this leaves the music and the timer of the sleep
    // aid running.
    if (!operation) return lamp.shine('off')
    const [, light] = 'endData' in sent && sent.endData ? contentOf(sent.endData, 'lightData') : []
    // Without colour channels in the message the lamp keeps its last colour.
    const colour = light && 'r' in light ? { colour: colourOf(light) } : {}
    lamp.state.lightMode = lightMode
    // While the sleep aid runs, the light still counts as its light, so the reported light status
    // stays that of the sleep aid.
    lamp.shine(lamp.helpsSleep ? 'sleepAid' : 'light', { brightness, ...colour })
  }),
  sceneConfig: changing((lamp, { sceneData }) => {
    const [{ sleepAssistModel }] = contentOf(sceneData, 'sleepSceneContentData')
    const [settings] = contentOf(sleepAssistModel, 'sleepAssistModel')
    const { aidingTime, brightness, volume, aromaSwitch, rate } = settings
    // Replaces the whole evening scene. A rate with the scent switched off is stored as 0, while a
    // rate of 0 or none leaves `scent` out.
    const evening = { brightness, colour: colourOf(settings), ...(rate && { scent: aromaSwitch ? rate : 0 }) }
    // True for any other length, also a shorter one, and compared before the state is overwritten.
    // Going from 45 to 30 minutes restarts a running sleep aid with 30.
    const isLonger = aidingTime !== lamp.state.aidLasts
    Object.assign(lamp.state, { aidLasts: aidingTime, volume, evening })
    if (isLonger && lamp.helpsSleep) lamp.restartAidTimer()
  }),
  musicOperation: changing((lamp, { operation, volume, endData }) => {
    const [{ musicType, musicId, playMode }] = contentOf(endData, 'musicData')
    const { album } = lamp.state
    // Refuses before anything is written, so an unknown track of its own stops neither the music
    // nor changes the volume.
    if (operation === 1 && musicType === OWN_MUSIC && !album.includes(musicId)) throw new Refused(IMPOSSIBLE)
    if (operation === 1) Object.assign(lamp.state, { plays: true, track: musicId })
    if (operation === 2 || operation === 0) lamp.state.plays = false
    if (operation === 4) lamp.state.playMode = playMode ?? 0
    // The volume is taken over with every operation, also when the music stops.
    lamp.state.volume = volume
  }),
  colockConfig(lamp, { alarmListData }) {
    const alarms = alarmListData.map((block) => {
      const [alarm] = contentOf(block, 'alarmContentData')
      const { alarmId, alarmFlag, hour, minute, week, brightness, volume, musicId, timestamp, aromaRate } = alarm
      const rings = { hour, minute, days: week, brightness, volume, sound: musicId, since: 1000 * timestamp }
      // A count of 0 stays 0, any other count becomes `SNOOZES`.
      const snooze = { times: alarm.lazyCount && SNOOZES, minutes: alarm.lazyTime }
      return {
        id: alarmId,
        on: alarmFlag === 1,
        ...rings,
        ...(aromaRate !== undefined && { scent: aromaRate, snooze }),
      }
    })
    // A sent alarm replaces the stored one with the same id, so only the remaining ones count
    // towards the limit. With four stored, sending one known and one new makes 3 + 2 = 5 and
    // passes; two new ones make 6 and are refused.
    const others = lamp.state.alarms.filter(({ id }) => alarms.every((alarm) => alarm.id !== id))
    if (others.length + alarms.length > MOST_ALARMS) throw new Refused(IMPOSSIBLE)
    lamp.setAlarms([...others, ...alarms])
  },
  clockOperation: changing((lamp, { operation, alarmSeqid, endData }) => {
    const [, sample] = contentOf(endData, 'alarmData')
    const { alarms } = lamp.state
    if (operation === ALARM_OPERATION.delete) {
      if (!alarms.some(({ id }) => id === alarmSeqid)) throw new Refused(UNKNOWN_ALARM)
      // Returns before `darken`: deleting an alarm leaves light and music as they are, and
      // `setAlarms` plans the next ring.
      return lamp.setAlarms(alarms.filter(({ id }) => id !== alarmSeqid))
    }
    lamp.darken()
    if (operation !== ALARM_OPERATION.preview) return
    const { brightness, musicId, volume } = sample as AlarmSample
    if (brightness) lamp.shine('alarm', { brightness })
    // Must follow `shine`, which sets `previews` to false. At volume 0 the preview is silent.
    Object.assign(lamp.state, { previews: true, plays: volume > 0, track: musicId, volume })
  }),
}
