/*
 * Turns a clock's alarm records into the alarms that screens edit, and back, and builds the
 * operations on them. Loading goes from `list` through `read`, and saving from `write` to `keep`,
 * so the same code serves alarms in the clock and on the server. Each alarm read carries its raw
 * record along, which is how fields that no screen shows survive an edit. Previews and sound
 * samples bypass the store: they go to the clock as commands over the link.
 */
import type { ClockAlarm } from '../../../platform/kit/clockApi'
import type { Alarm, Alarms } from '../../capabilities/alarms'
import { type Outcome, orUnconfirmed } from '../../capabilities/outcome'
import { soundsOf } from '../../music/deviceMusic'
import { freeNumber } from '../freeNumber'
import { soundSamples } from '../soundSamples'
import { type ClockLamp, clockOutcome } from './lamp'

/** The numbers for the user's alarms. 0 is the built-in one. */
const NUMBERS = [1, 2, 3, 4]
const FIRST_SOUND = 31073
const DEFAULTS = { brightness: 100, volume: 16 }

/** The fields of a new alarm that no screen shows. */
const hiddenFields = { smartFlag: 1, smartOffset: 20, timestamp: 0, ...DEFAULTS }

const read = (record: ClockAlarm & { updateTimeStamp?: number }): Alarm => ({
  record,
  id: record.alarmId,
  builtIn: record.alarmId === 0,
  on: record.alarmFlag === 1,
  hour: record.hour,
  minute: record.minute,
  days: record.week,
  light: record.brightness > 0,
  music: record.volume > 0,
  sound: record.musicId,
  volume: record.volume || DEFAULTS.volume,
  snoozes: record.lazyCount,
  snoozeMinutes: record.lazyTime,
  since: record.updateTimeStamp,
})

/**
 * An alarm without a record comes out without an `alarmId`, which is how `save` recognises a new
 * one.
 */
const write = (alarm: Alarm): Omit<ClockAlarm, 'alarmId'> & { alarmId?: number } => {
  // The alarm's own record comes last, so its values win over the defaults. A stored brightness of
  // 40 stays 40, but a stored 0 becomes 100 below once the light is switched on.
  const record = { ...hiddenFields, ...alarm.record }
  return {
    ...record,
    alarmFlag: Number(alarm.on),
    isValid: 1,
    hour: alarm.hour,
    minute: alarm.minute,
    week: alarm.days,
    brightness: alarm.light ? record.brightness || DEFAULTS.brightness : 0,
    volume: alarm.music ? alarm.volume : 0,
    musicId: alarm.sound,
    lazyCount: alarm.snoozes,
    lazyTime: alarm.snoozeMinutes,
  }
}

const newAlarm = (): Alarm => ({
  on: true,
  hour: 8,
  minute: 0,
  days: 127,
  light: true,
  music: true,
  sound: FIRST_SOUND,
  volume: DEFAULTS.volume,
  snoozes: 3,
  snoozeMinutes: 5,
})
/** The minutes that the user can choose instead. */
const choices = { snoozeMinutes: [5, 10, 15] }

interface AlarmStore {
  /** The alarms are only stored in the clock, not on the server. */
  inDevice?: true
  list(): Promise<ClockAlarm[] | undefined>
  keep(alarm: ClockAlarm): Promise<Outcome>
}

/** Stored in the clock itself or on the server. */
export function alarmsOf({ device, link, state, codes }: ClockLamp, { inDevice, list, keep }: AlarmStore): Alarms {
  const samples = soundSamples(
    (order) => state.tellPreview({ ...order, wish: {} }),
    async (operation, { sound: musicId, volume }) =>
      clockOutcome(await link.askNow('musicOperation', { operation, musicId, volume })),
    { play: 1, volume: codes.volume, stop: 0 },
    { sound: FIRST_SOUND, volume: DEFAULTS.volume },
  )

  const preview = state.alarmPreview<Alarm>(
    async (alarm) => {
      // Without an alarm the preview ends. The command still needs its other fields then, so a new
      // alarm supplies them.
      const { brightness, musicId, volume } = write(alarm ?? newAlarm())
      const command = { operation: Number(Boolean(alarm)), brightness, musicId, volume }
      return clockOutcome(await link.askNow('alarmPreviewOperation', command))
    },
    (isOn) => ({ preview: { alarmStatus: isOn ? codes.previews : 0 } }),
  )

  return {
    inDevice,
    most: 1 + NUMBERS.length,
    get news() {
      return state.news
    },
    called: 'clockAlarm',
    offers: ['light', 'sound', 'snooze'],
    choices,
    snoozes: 3,
    changeWakes: 'all',
    sounds: {
      quietest: 1,
      loudest: 21,
      list: async () => (await soundsOf(device.deviceType))?.allMusicClock,
      ...samples,
    },
    newAlarm,
    load: async () => (await list())?.map(read),
    async save(alarm) {
      const record = write(alarm)
      // Another phone may have added alarms.
      const others = record.alarmId === undefined ? await list() : []
      // Without the list a free number can't be told from a taken one, and a guess could overwrite
      // an alarm.
      if (!others) return 'unconfirmed'
      const taken = others.map((other) => other.alarmId)
      // Only a missing number is replaced: the built-in alarm's 0 is kept.
      const alarmId = record.alarmId ?? freeNumber(NUMBERS, taken)
      if (alarmId === undefined) return 'failed'
      // The caller's object gets the number, so saving it again changes this alarm instead of
      // adding a second one.
      alarm.record = { ...record, alarmId }
      return orUnconfirmed(await keep({ ...record, alarmId }))
    },
    // A removed alarm is stored once more, marked as not valid. `write` can't be used here, as it
    // marks each alarm as valid.
    remove: async ({ record }) => orUnconfirmed(await keep({ ...hiddenFields, ...(record as ClockAlarm), isValid: 0 })),
    get previewing() {
      return state.shown.preview.alarmStatus === codes.previews
    },
    preview: async (alarm) => orUnconfirmed(await preview(alarm)),
  }
}
