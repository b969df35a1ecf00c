/*
 * Answers the commands of a phone to a clock, over the device server or over Bluetooth. `spoken`
 * holds what both ways share, each family adds its own commands, and the aroma clocks build on the
 * Bluetooth family. Many changes are wrapped in `changing`, which first looks whether the clock is
 * being set up, then applies the change, reports it and answers. Values out of range are refused
 * by an exception.
 */
import type { AromaClockApi, ClockApi, ClockNearbyApi, ClockTcpApi } from '../../../src/platform/kit/clockApi'
import { Refused } from '../../faults'
import { nearby } from '../bluetoothCommands'
import type { Commands, Family, PhoneEnd, ServerOperation } from '../commands'
import { plain } from '../sent'
import { onServer } from '../serverCommands'
import type { ClockLamp } from './clockLamp'

const SETTING_UP = 16
const IMPOSSIBLE = -1

/** Success. The real clock may also answer it without data. */
const agreed = ({ terse }: ClockLamp) => (terse ? (undefined as never) : { code: 0 })

/**
 * While a clock is being set up it refuses changes: over the device server with an error, over Bluetooth with a code in
 * its answer.
 */
const changing =
  <Sent>(change: (lamp: ClockLamp, sent: Sent) => void) =>
  (lamp: ClockLamp, sent: Sent, by: PhoneEnd) => {
    if (lamp.model.server) lamp.needFree(SETTING_UP)
    else if (lamp.state.settingUp) return { code: SETTING_UP }
    // If a range check in `change` throws, the clock neither reports a change nor gives an answer.
    change(lamp, sent)
    lamp.changed(by.login?.channelCode)
    return agreed(lamp)
  }

function needWithin(value: number, least: number, most: number) {
  // Written as a negation so that NaN and undefined are refused too: every comparison with them is
  // false.
  if (!(value >= least && value <= most)) throw new Refused(IMPOSSIBLE)
}

const shine = changing<{ deviceType: number; operation: number; colorId: number; brightness: number }>((lamp, sent) => {
  const { operation, colorId, brightness } = sent
  // All checks come before the first write, so a refused command leaves the old colour and
  // brightness in place.
  lamp.needOwnKind(sent)
  needWithin(colorId, 0, 9)
  needWithin(brightness, 1, 100)
  lamp.state.preset = colorId
  // `dim` also remembers the old brightness, which `mode` may go on reporting for a while; a plain
  // assignment would lose it.
  lamp.dim(brightness)
  // Operation 2 only stores colour and brightness. Otherwise the lamp goes dark first, and only
  // operation 1 lights it again.
  if (operation === 2) return
  lamp.darken()
  if (operation === 1) lamp.shine('light')
})

const spoken: Commands<ClockLamp, ClockApi> = {
  queryWorkMode: ({ mode }) => mode,
  getAsistConfig({ state: { aidLasts, evening } }) {
    // These are the stored settings of the sleep aid, not what shines or plays at the moment.
    const { brightness, circle, track: musicId, volume, colour } = evening
    const { r: colorR, g: colorG, b: colorB, w: colorW } = colour
    return {
      aidingTime: aidLasts,
      musicId,
      volume,
      brightness,
      colorR,
      colorG,
      colorB,
      colorW,
      circle,
      smartFlag: 0,
    }
  },
  asistSleepOperation: changing((lamp, sent) => {
    const { lightSwitch, musicSwitch, musicId: track, volume, brightness, circle, aidingTime } = sent
    needWithin(volume, 1, lamp.model.server ? 16 : 21)
    needWithin(brightness, 1, 100)
    const colour = { r: sent.colorR, g: sent.colorG, b: sent.colorB, w: sent.colorW }
    // Must be compared before `aidLasts` is overwritten below. If the aid runs for 30 min, a new
    // volume with 30 again leaves the timer running, while 45 restarts it.
    const restarts = !lamp.helpsSleep || aidingTime !== lamp.state.aidLasts
    Object.assign(lamp.state, { evening: { brightness, colour, circle, track, volume }, aidLasts: aidingTime })
    // With both switches off the aid ends, but the new settings are already stored for the next
    // time.
    if (!lightSwitch && !musicSwitch) return lamp.darken()
    if (lightSwitch) lamp.shine('sleepAid')
    else lamp.shine('off')
    // `play` takes track and volume from `evening`, so it has to come after the assignment above.
    if (musicSwitch) lamp.play()
    else lamp.state.plays = false
    if (restarts) lamp.restartAidTimer()
  }),
  musicOperation: changing((lamp, { operation, musicId, volume }) => {
    Object.assign(lamp.state, { plays: operation !== 0, track: musicId, volume })
  }),
  alarmPreviewOperation: changing((lamp, { operation, brightness, musicId, volume }) => {
    lamp.darken()
    // Operation 0 ends the preview, which `darken` has just done.
    if (!operation) return
    if (brightness) lamp.shine('alarm')
    // Volume 0 previews the light alone, just as brightness 0 above previews the sound alone.
    Object.assign(lamp.state, { previews: true, plays: volume > 0, track: musicId, volume })
  }),
}

/** The operations and push messages of the clock over the device server. */
export const clocksOnWifi: Family<ClockLamp, ClockTcpApi, ServerOperation> = {
  commands: {
    ...onServer.commands,
    ...spoken,
    // `void` drops the answer that `shine` gives; over Bluetooth the same function returns it to
    // the phone.
    lightSwitchOpertaion: (lamp, sent, by) => void shine(lamp, sent, by),
    // A copy, so that the receiver cannot change the clock's settings through it.
    getSystemConfigInfo: ({ state }) => ({ ...state.config }),
    setSystemConfigInfo(lamp, { timeMode, syncTimeFlag, bleFlag, pinCodeFlag }, by) {
      // Compared before the settings are replaced, since only a changed `pinCodeFlag` makes the
      // clock restart.
      const isNewRule = pinCodeFlag !== lamp.state.config.pinCodeFlag
      lamp.state.config = { timeMode, syncTimeFlag, bleFlag, pinCodeFlag }
      lamp.changed(by.login?.channelCode)
      if (isNewRule) lamp.restartSoon()
    },
    syncLang: () => {},
  },
  registrations: { ...onServer.registrations, registerWorkModeCallback: 'unregisterWorkModeCallback' },
}

/**
 * Over Bluetooth a command reads or writes a single setting, chosen by its number: operation 2
 * with value 1 sets `timeMode` to 1.
 */
const settings = { 1: 'bleFlag', 2: 'timeMode', 4: 'pinCodeFlag' } as const
const settingOf = (operation: number) => settings[operation as keyof typeof settings]

/** The operations and push messages of a clock over Bluetooth. */
export const clocksNearby: Family<ClockLamp, ClockNearbyApi> = {
  commands: {
    ...nearby,
    ...spoken,
    userInfo({ state }, { userId }) {
      state.userId = userId
    },
    login({ state }, { userId }) {
      state.userId = userId
    },
    checkTime: () => {},
    ligthSwitchOpertaion: shine,
    getClockConfig(lamp, sent) {
      lamp.needOwnKind(sent)
      return lamp.state.records.map((record) => ({ ...record }))
    },
    colockConfig(lamp, alarm, by) {
      // Ids from 0 to 4 limit the clock to five alarms, as `keep` holds one record for each id.
      needWithin(alarm.alarmId, 0, 4)
      needWithin(alarm.volume, 0, 21)
      // Alarm 0 cannot be deleted: an invalid record with this id gets code 2 and never reaches
      // `keep`, which would remove it.
      if (!alarm.isValid && !alarm.alarmId) return { code: 2 }
      // Wrapped only here, so the range checks and code 2 come before the test for being set up.
      return changing<typeof alarm>(() => lamp.keep(plain(alarm)))(lamp, alarm, by)
    },
    getTimeDormantInfo: ({ state }) => state.darkHours,
    configureTimeDormantInfo({ state }, { sleepFlag, startHour, startMinute, endHour, endMinute }) {
      state.darkHours = { sleepFlag, startHour, startMinute, endHour, endMinute }
    },
    getSystemConfigInfo: ({ state }, { operation }) => ({ value: state.config[settingOf(operation)] }),
    setSystemConfigInfo(lamp, { operation, value }) {
      const name = settingOf(operation)
      const isNew = lamp.state.config[name] !== value
      lamp.state.config[name] = value
      if (name === 'pinCodeFlag' && isNew) lamp.restartSoon()
    },
  },
  registrations: { registerPostMsgHanlder: null },
}

/** The aroma clock can also be reset. */
export const aromaClocks: Family<ClockLamp, AromaClockApi> = {
  commands: {
    ...clocksNearby.commands,
    fragranceOperation(lamp, { operation, rate }) {
      // 3 stands for no scent, because 0 is already the weakest: operation 1 with rate 0 gives 0,
      // operation 0 gives 3.
      lamp.state.aroma = operation ? rate : 3
      lamp.changed()
    },
    getAromaTimeData: (lamp) => lamp.listed(lamp.state.aromaTimers),
    aromaTimeConfig(lamp, timer) {
      const { state } = lamp
      needWithin(timer.aromaId, 1, 4)
      const others = state.aromaTimers.filter(({ aromaId }) => aromaId !== timer.aromaId)
      // A valid timer replaces the one with its id; an invalid one only removes it.
      state.aromaTimers = timer.isValid ? [...others, plain(timer)] : others
      return agreed(lamp)
    },
    centerFuntionGet: ({ state }) => state.key,
    centerFuntionKeySet({ state }, { musicSwitch, lightSwitch, fragranceSwitch }) {
      state.key = { musicSwitch, lightSwitch, fragranceSwitch }
    },
    retSystemInfo: (lamp) => lamp.reset(),
  },
  registrations: clocksNearby.registrations,
}
