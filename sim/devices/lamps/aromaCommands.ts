/*
 * Turns the commands a phone sends to an aroma light into calls on the lamp and changes to its
 * state. The entries after the shared `sceneCommands` replace or extend them: the music and alarm
 * commands check their encoded block first and then hand over to the shared version.
 */
import { type AromaLightApi, type ScentTimer, TIMER_OPERATION } from '../../../src/platform/kit/aromaLightApi'
import { ALARM_OPERATION } from '../../../src/platform/kit/sceneLampApi'
import type { Family } from '../commands'
import type { AromaLight } from './aromaLight'
import { contentOf, need } from './blocks'
import { changing, sceneCommands } from './sceneCommands'

const AID = { leave: 0, begin: 1, end: 2 }
const TO_SLEEP = 3

const MUSIC = 'musicType musicId cycle volum'
const SAMPLE = 'alarmId musicType musicId volume brightness aromaRate cycle'

/** The operations and push messages of an aroma light over Bluetooth. */
export const aromaLights: Family<AromaLight, AromaLightApi> = {
  commands: {
    ...sceneCommands,
    asistSleepOperation: changing((lamp, { request, ...switches }) => {
      if (request === AID.begin) {
        lamp.needAlbum(switches.musicSwitch)
        return lamp.helpToSleep(switches)
      }
      // Read before `darken`, because the branches below need to know what was on until now.
      const { shines, plays, volume } = lamp.state
      lamp.darken()
      // Leaving the aid puts music and volume back as they were, while the scent stays at 0.
      if (request === AID.leave) Object.assign(lamp.state, { plays, volume })
      else if (switches.lightSwitch && shines === 'sleepAid') lamp.shine('light')
    }),
    musicOperation(lamp, sent, by) {
      const [music] = contentOf(sent.endData, 'musicData')
      need(music, sent.mode === TO_SLEEP ? `${MUSIC} albumId currentIndex playMode` : MUSIC)
      sceneCommands.musicOperation(lamp, sent, by)
    },
    clockOperation(lamp, sent, by) {
      const [operation, alarm] = contentOf(sent.endData, 'alarmData')
      // Deleting needs only the id; a check for all of `SAMPLE` would refuse it.
      need(alarm, operation === ALARM_OPERATION.delete ? 'alarmId' : SAMPLE)
      sceneCommands.clockOperation(lamp, sent, by)
    },
    albumConfig({ state }, { endData }) {
      const [tracks] = contentOf(endData, 'musicListData')
      state.album = tracks.map(({ musicId }) => musicId)
    },
    fragranceOperation: changing(({ state }, { operation, rate }) => {
      state.scent = operation ? rate : 0
    }),
    timingSwitchConfig(lamp, { operation, endData }) {
      const [timer] = contentOf(endData, 'timingData')
      // The timer with the same `seqId` is taken out first, so a write replaces it and any other
      // operation deletes it: from 1 and 2, writing 2 gives 1 and the new 2.
      const others = lamp.state.timers.filter(({ seqId }) => seqId !== timer.seqId)
      lamp.setTimers(operation === TIMER_OPERATION.write ? [...others, timer as ScentTimer] : others)
    },
    centerFuntionSet({ state }, { musicSwitch, lightSwitch, fragranceSwitch }) {
      state.key = { musicSwitch, lightSwitch, fragranceSwitch }
    },
    retSystemInfo: (lamp) => lamp.reset(),
  },
  registrations: { registerPostMsgHanlder: null },
}
