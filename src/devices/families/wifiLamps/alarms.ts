/*
 * Translates between the server's alarm records and the app's alarms for one Wi-Fi lamp, and
 * loads, saves, removes and previews them. Records pass through `read` on their way in and through
 * `write` on their way out. Saving and removing go to the server, while previews go to the lamp
 * through `tellNow`. `load` should come before a new alarm is saved, because it fills `listed`,
 * against which `save` finds the number of what it has added.
 */
import { PREVIEWS_ALARM } from '../../../platform/kit/lampTcpApi'
import { api } from '../../../platform/server/client'
import { type LampAlarm, type SentAlarm, withoutDates } from '../../../platform/server/lampRecords'
import type { Alarm, Alarms } from '../../capabilities/alarms'
import { passedOnOutcome } from '../../capabilities/outcome'
import { familyConfig } from '../../kinds/registry'
import { soundsOf } from '../../music/deviceMusic'
import { alarmFrom, asRecord, belongsTo, defaultAlarm, numberOfNew } from '../../protocols/lampAlarm'
import { soundSamples } from '../../protocols/soundSamples'
import type { WifiLamp } from './lamp'

/** The volume of an alarm without a sound. */
const SILENT = -1
/**
 * Stands in a new alarm of a lamp without a speaker.
 */
const NO_SOUND = 65535
const FIRST_SOUND = 31051
const DEFAULTS = { volume: 5, brightness: 80, lasts: 20, snoozeMinutes: 5 }
/** The minutes that the user can choose instead. */
const choices = { lasts: [15, 20, 30], snoozeMinutes: [5, 10, 15] }

/** The fields of a new alarm that no screen shows. */
const hiddenFields = {
  musicType: 0,
  musicPlayType: 1,
  musicFrom: 0,
  musicChannel: 0,
  sceneId: 100,
  smartFlag: 0,
  smartOffset: 0,
  aromaFlag: 0,
  oscillatorFlag: 0,
  lightIntensity: DEFAULTS.brightness,
}

/**
 * A silent alarm has the volume -1 and is read as `music` false with volume 0, so that no screen
 * gets a negative volume. If its music is then switched on with the volume still 0, `write` sends
 * the default 5.
 */
const read = (record: LampAlarm): Alarm => ({
  ...alarmFrom(record),
  light: record.isNeedLightAwake === 1,
  music: record.volum > SILENT,
  volume: Math.max(0, record.volum),
  smart: record.smartFlag === 1,
  snoozes: record.cycle,
  snoozeMinutes: record.lazy,
  lasts: record.duration,
})

export function alarmsOf({ device, state, tellNow }: WifiLamp): Alarms {
  const { deviceType } = device
  const { speaker = false } = familyConfig('wifiLamps', deviceType)

  // Later spreads win: the hidden defaults fill only what the alarm's own record lacks, and what
  // the user can edit goes over both. An alarm from the server thus keeps its hidden values when
  // it is saved.
  function write(alarm: Alarm): SentAlarm {
    const record = withoutDates({ ...hiddenFields, ...alarm.record } as Partial<LampAlarm>)
    // An alarm without light is stored with brightness 0. When its light is switched on again,
    // that 0 counts as unset and becomes 80.
    return {
      ...record,
      ...asRecord(alarm, device),
      isNeedLightAwake: Number(alarm.light),
      lightIntensity: alarm.light ? record.lightIntensity || DEFAULTS.brightness : 0,
      volum: alarm.music ? alarm.volume || DEFAULTS.volume : SILENT,
      cycle: alarm.snoozes,
      lazy: alarm.snoozeMinutes,
      duration: alarm.lasts ?? DEFAULTS.lasts,
    }
  }

  const samples = soundSamples(
    (order) => state.tellPreview({ ...order, wish: {} }),
    (operationCode, { sound: musicId, volume }) => tellNow('musicPreview', { operationCode, musicId, volume }),
    // The lamp has no command for the volume alone.
    { play: 1, volume: 1, stop: 0 },
    { sound: FIRST_SOUND, volume: DEFAULTS.volume },
  )

  const newAlarm = (): Alarm => ({
    ...defaultAlarm,
    sound: speaker ? FIRST_SOUND : NO_SOUND,
    volume: DEFAULTS.volume,
    snoozes: Number(speaker),
    snoozeMinutes: DEFAULTS.snoozeMinutes,
    lasts: DEFAULTS.lasts,
  })

  /** The numbers of the alarms that were loaded last. */
  let listed: number[] = []
  // Undefined means that the server gave no list, which is not the same as a lamp without alarms.
  async function list() {
    const answer = await api.wifiLampAlarms()
    return answer.ok ? answer.data.filter(belongsTo(device)) : undefined
  }

  /** The server doesn't answer the number of a new alarm. */
  async function findAdded(record: SentAlarm) {
    // With 3 and 5 listed and 3, 5 and 8 on the server, 8 is left. Only `load` renews `listed`, so
    // whatever was added since then counts as new, and the record has to tell which one is meant.
    const added = (await list())?.filter(({ seqid }) => !listed.includes(seqid))
    return numberOfNew(added ?? [], record)
  }

  return {
    most: 5,
    get news() {
      return state.news
    },
    offers: speaker ? ['light', 'sound', 'snooze'] : [],
    choices: speaker ? { snoozeMinutes: choices.snoozeMinutes } : { lasts: choices.lasts },
    snoozes: 2,
    sounds: speaker
      ? {
          quietest: 0,
          loudest: 7,
          list: async () => (await soundsOf(deviceType))?.allMusicClock,
          ...samples,
        }
      : undefined,
    newAlarm,
    async load() {
      const alarms = await list()
      // After a failed load the former numbers stay, as an empty list would make every alarm look
      // new.
      if (alarms) listed = alarms.map(({ seqid }) => seqid)
      return alarms?.map(read)
    },
    async save(alarm) {
      const record = write(alarm)
      // A record with a number is known to the server and is changed; one without is added.
      if (record.seqid) return passedOnOutcome(await api.changeWifiLampAlarm(record))
      const answer = await api.addWifiLampAlarm(record)
      const outcome = passedOnOutcome(answer)
      // A negative status is taken for a lost answer, which leaves open whether the alarm was
      // added.
      const isLost = !answer.ok && answer.status < 0
      if (outcome === 'unsaved' && !isLost) return outcome
      // Also after a lost answer the server may have added it. Then another attempt must not add a second one.
      const seqid = await findAdded(record)
      // The number is written into the caller's own alarm, so saving the same object again takes
      // the path of a change.
      if (seqid) alarm.record = { ...record, seqid }
      return isLost && seqid ? 'done' : outcome
    },
    remove: async ({ record }) =>
      passedOnOutcome(await api.deleteWifiLampAlarm({ seqid: (record as LampAlarm).seqid })),
    get previewing() {
      return state.shown.preview.alarmStatus === PREVIEWS_ALARM
    },
    preview: state.alarmPreview<Alarm>(
      (alarm) => {
        // Without an alarm the preview ends: operationCode is 0, and a new alarm only supplies
        // values for the other fields.
        const { lightIntensity: BRI, musicSeqid: musicId, volum: volume } = write(alarm ?? newAlarm())
        return tellNow('alarmPreview', { operationCode: Number(Boolean(alarm)), BRI, musicId, volume })
      },
      (isOn) => ({ preview: { alarmStatus: isOn ? PREVIEWS_ALARM : 0 } }),
      () => state.confirmed.preview.alarmStatus === PREVIEWS_ALARM,
    ),
  }
}
