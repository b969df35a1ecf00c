/*
 * Handles the commands that phones send to a Wi-Fi lamp over the device server. Most handlers are
 * wrapped twice: `whenFree` refuses them during set-up, and `changing` reports the result to the
 * phones with the channel code of the login that caused it. Previews and clock settings use
 * `changing` alone, so set-up doesn't block them here. Within a handler the checks run before the
 * first change, so a refused command leaves the lamp untouched.
 */
import type { LampColour } from '../../../src/platform/kit/lampColour'
import type { LampTcpApi } from '../../../src/platform/kit/lampTcpApi'
import { Refused } from '../../faults'
import type { Family, PhoneEnd, ServerOperation } from '../commands'
import { onServer } from '../serverCommands'
import type { WifiLamp } from './wifiLamp'

const SETTING_UP = 16
const NO_SPEAKER = 2

const colourOf = ({ r, g, b, w }: LampColour): LampColour => ({ r, g, b, w })

/** Makes a command that changes the lamp and reports the change to all phones. */
const changing =
  <Sent>(change: (lamp: WifiLamp, sent: Sent) => void) =>
  (lamp: WifiLamp, sent: Sent, by: PhoneEnd) => {
    change(lamp, sent)
    // The report carries this code as `channelCode`. Without a login the lamp's `snapshot` falls
    // back to 0.
    lamp.changed(by.login?.channelCode)
  }

/** Makes a command that is refused while the lamp is being set up. */
const whenFree = <Sent>(change: (lamp: WifiLamp, sent: Sent) => void) =>
  changing<Sent>((lamp, sent) => {
    lamp.needFree(SETTING_UP)
    change(lamp, sent)
  })

function needSpeaker({ model }: WifiLamp) {
  if (!model.speaker) throw new Refused(NO_SPEAKER)
}

/** The operations and push messages of a lamp over the device server. */
export const wifiLamps: Family<WifiLamp, LampTcpApi, ServerOperation> = {
  commands: {
    ...onServer.commands,
    getWorkMode: ({ mode }) => mode,
    lightOperation: whenFree((lamp, { light }) => {
      lamp.needOwnKind(light)
      const { operationCode, colorId, brightness, r, g, b, w } = light
      if (operationCode === 0) return lamp.darken()
      // Only dims: the light keeps its purpose, and a running sleep aid or alarm goes on.
      if (operationCode === 4) {
        lamp.state.brightness = brightness
        return
      }
      lamp.darken()
      lamp.state.preset = colorId
      // A colour counts only with all four channels. Otherwise the last colour stays in the state
      // and just the preset number changes.
      const own = r !== undefined && g !== undefined && b !== undefined && w !== undefined
      lamp.shine('light', { brightness, ...(own && { colour: { r, g, b, w } }) })
    }),
    sleepAidOperation: whenFree((lamp, sent) => {
      lamp.needOwnKind(sent)
      const { operationCode, lightFlag, musicFlag, musicId, volume, brightness, duration, updateDuration } = sent
      if (musicFlag) needSpeaker(lamp)
      // Stored before any branch, because `restartAidTimer` reads `aidLasts`.
      if (updateDuration) lamp.state.aidLasts = duration
      // Gives a running sleep aid its full time again, but never starts one.
      if (operationCode === 3) return lamp.helpsSleep && lamp.restartAidTimer()
      if (operationCode === 0) return lamp.darken()
      if (lightFlag) lamp.shine('sleepAid', { brightness, colour: colourOf(sent) })
      else lamp.shine('off')
      Object.assign(lamp.state, { plays: musicFlag, track: musicId, volume })
      // Other changes keep the remaining time: a new brightness 20 minutes into 45 leaves 25. Only
      // a new duration, or a sleep aid that isn't running yet, sets the timer.
      if (updateDuration || !lamp.helpsSleep) lamp.restartAidTimer()
    }),
    lightBlinkOperate: whenFree((lamp, { light }) => {
      lamp.needOwnKind(light)
      lamp.darken()
      if (light.operationCode === 0) return
      lamp.state.breath = light.colorMode
      lamp.shine('relax')
    }),
    lightBlink2Operate: whenFree((lamp, { params }) => {
      lamp.needOwnKind(params)
      // Without a mode in the message, the last one stays in use.
      const { operationCode, volume, mode = lamp.state.breath } = params
      needSpeaker(lamp)
      lamp.state.volume = volume
      // Only the volume changes here, so this returns before `darken` would end what is running.
      if (operationCode === 4) return
      lamp.darken()
      if (operationCode === 0) return
      lamp.state.breath = mode
      lamp.shine('relax')
    }),
    getCenterBtnConfig: ({ state }) => ({ mode: state.key }),
    setCenterBtnConfig({ state }, { operationCode }) {
      state.key = operationCode
    },
    alarmPreview: changing((lamp, { operationCode, BRI, musicId, volume }) => {
      lamp.darken()
      if (!operationCode) return
      if (BRI) lamp.shine('alarm', { brightness: BRI })
      // Comes after `shine`, which would reset `previews`. A model without a speaker previews the
      // light alone.
      Object.assign(lamp.state, { previews: true, plays: lamp.model.speaker && volume > 0, track: musicId, volume })
    }),
    musicPreview: changing((lamp, { operationCode, musicId, volume }) => {
      needSpeaker(lamp)
      Object.assign(lamp.state, { plays: operationCode === 1, track: musicId, volume })
    }),
    smallNightPreview: changing((lamp, { light }) => {
      if (light.operationCode) lamp.shine('night', { brightness: light.BRI, colour: colourOf(light) })
      else lamp.darken()
    }),
    setSystemSwitch: changing((lamp, { timeMode, timeSync }) => {
      Object.assign(lamp.state, { timeMode, timeSync })
      // A synchronised clock has no error left.
      if (timeSync) lamp.state.clockIsOff = 0
    }),
    syncTime: changing((lamp, { timestamp, timeMode }) => {
      // The timestamp is in seconds, the error in milliseconds: a time five seconds ahead of the
      // lamp's gives 5000.
      Object.assign(lamp.state, { timeMode, clockIsOff: 1000 * timestamp - lamp.now() })
    }),
    syncLang({ state }, { lang }) {
      state.language = lang
    },
  },
  registrations: {
    ...onServer.registrations,
    registerWorkModeCallback: 'unregisterWorkModeCallback',
  },
}
