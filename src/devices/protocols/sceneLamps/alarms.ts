import { ref } from 'vue'
import { ALARM_OPERATION, type AlarmContent, type AlarmData, type SceneMusic } from '../../../platform/kit/sceneLampApi'
import type { Reader } from '../../../platform/read'
import { type LampAlarm, newOrListedAlarm, type SentAlarm, withoutDates } from '../../../platform/server/lampRecords'
import type { Alarm, Alarms } from '../../capabilities/alarms'
import type { Outcome } from '../../capabilities/outcome'
import { hasRung } from '../../capabilities/times'
import { soundsOf } from '../../music/deviceMusic'
import { alarmFrom, asRecord, defaultAlarm } from '../lampAlarm'
import { soundSamples } from '../soundSamples'
import { FIRST_SOUND, PREVIEWS, type SceneLamp, sleepAidOff, unknownTrack } from './lamp'
import type { ServerList } from './serverList'
import { type LampStore, type SyncOptions, syncedList } from './syncedList'

const SOUND = { play: 1, volume: 3 }
const ALARM_NOT_FOUND = 4

/** The fields of a new alarm that no screen shows. */
const hiddenFields = {
  musicType: 0,
  musicPlayType: 0,
  sceneId: 100,
  smartFlag: 1,
  smartOffset: 20,
  aromaFlag: 0,
  oscillatorFlag: 20,
}
export type SceneAlarm = SentAlarm & typeof hiddenFields

/** Reads an alarm that the phone has stored, with all its fields. */
const readAlarm = newOrListedAlarm as Reader<SceneAlarm>

/** What each lamp gets in its own form. */
interface AlarmFields {
  /** To store an alarm, beside the fields that all lamps get. */
  stored(record: SceneAlarm): Pick<AlarmContent, 'cycle' | 'aromaRate'>
  deleted(record: SceneAlarm): AlarmData
  previewed(record: SceneAlarm): AlarmData
  /** To end the preview. */
  ended(record: SceneAlarm): AlarmData
  /** To try a sound, beside the sound itself. */
  sound(volume: number): Partial<SceneMusic>
}

/** How the alarms of these lamps differ. */
export interface AlarmOptions
  extends Pick<Alarms, 'called' | 'offers' | 'choices' | 'explanation' | 'snoozes' | 'changeWakes'>,
    Pick<SyncOptions<SceneAlarm>, 'key' | 'lampFirst'> {
  /** Further fields of a new alarm that no screen shows, for this lamp only. */
  hiddenFields?: object
  newAlarm: Partial<Omit<Alarm, 'record'>>
  playsChosen?: true
  /**
   * Defaults for the brightness of a wake-up light, in percent, for the rate of the scent, and for an edited alarm
   * without a volume.
   */
  ifUnset: { light: number; aroma: number; volume?: number }
  /** The fields of the record for the number of snoozes, and for the minutes between them. */
  snooze: { times: 'lazy' | 'cycle'; minutes: 'duration' | 'lazy' }
  fields: AlarmFields
  server: ServerList<SceneAlarm>
}

/** What a lamp needs to preview an alarm. */
export const sampleOf = ({ musicSeqid: musicId, volum, lightIntensity: brightness }: SceneAlarm) => ({
  musicType: 0 as const,
  musicId,
  volume: volum || 1,
  brightness,
})

/** The server stores the alarms, but only the phone can send them to the lamp. */
export function alarmsOf(lamp: SceneLamp, options: AlarmOptions): Alarms<SceneAlarm> {
  const { api, link, state, tellNow } = lamp
  const { toWake, stop } = lamp.options.codes.sound
  const { called, offers, choices, explanation, snoozes, changeWakes, ifUnset, snooze, fields } = options

  /** The lamp has confirmed that it shows a preview. */
  const isConfirmed = ref(false)
  link.whileConnected(() => () => {
    isConfirmed.value = false
  })

  const read = (record: SceneAlarm & Pick<LampAlarm, 'updateTimeStamp'>): Alarm<SceneAlarm> => ({
    ...alarmFrom(record),
    light: record.lightIntensity > 0,
    aroma: record.aromaFlag > 0,
    music: true,
    volume: record.volum,
    snoozes: record[snooze.times],
    snoozeMinutes: record[snooze.minutes],
  })

  const newAlarm = (): Alarm<SceneAlarm> => ({
    ...defaultAlarm,
    sound: FIRST_SOUND,
    volume: 12,
    snoozes: 0,
    snoozeMinutes: 0,
    ...options.newAlarm,
  })

  function write(alarm: Alarm<SceneAlarm>): SceneAlarm {
    const record = withoutDates({ ...hiddenFields, ...options.hiddenFields, cycle: 0, ...alarm.record } as SceneAlarm)
    return {
      ...record,
      ...asRecord(alarm, lamp.device),
      lightIntensity: alarm.light ? record.lightIntensity || ifUnset.light : 0,
      aromaFlag: alarm.aroma ? record.aromaFlag || ifUnset.aroma : 0,
      volum: alarm.volume,
      [snooze.times]: alarm.snoozes,
      [snooze.minutes]: alarm.snoozeMinutes,
    }
  }

  const inLamp: LampStore<SceneAlarm> = {
    /** The lamp stores the alarm under the server's number. */
    write(record: SceneAlarm & Pick<LampAlarm, 'updateTimeStamp'>) {
      // One that was just changed has no time yet.
      const since = record.updateTimeStamp ?? Date.now() / 1000
      // If the lamp gets it too late, it must not ring a day later.
      const isOver = hasRung({ ...alarmFrom(record), since }, Date.now())
      const alarm = api().alarmContentData({
        alarmId: record.seqid ?? 0,
        alarmFlag: isOver ? 0 : record.isOpen,
        smartFlag: record.smartFlag,
        smartOffset: record.smartOffset,
        hour: record.hour,
        minute: record.minute,
        week: record.weekday,
        lazyCount: record[snooze.times],
        lazyTime: record[snooze.minutes],
        volume: record.volum,
        brightness: record.lightIntensity,
        oscillatorFlag: record.oscillatorFlag,
        musicType: record.musicType,
        musicId: record.musicSeqid,
        timestamp: record.weekday ? 0 : since,
        ...fields.stored(record),
      })
      return lamp.write('colockConfig', { number: 1, alarmListData: [alarm] })
    },
    drop(record) {
      const alarmSeqid = record.seqid ?? 0
      const endData = api().alarmData(ALARM_OPERATION.delete, fields.deleted(record))
      const command = { operation: ALARM_OPERATION.delete, alarmSeqid, endData }
      return lamp.write('clockOperation', command, ALARM_NOT_FOUND)
    },
  }
  const { key, lampFirst } = options
  const synced = syncedList(options.server, inLamp, { read: readAlarm, key, shownAsOff: { isOpen: 0 }, lampFirst })
  const { turn } = synced
  link.whileConnected(() => {
    state.ready().then(synced.catchUp)
    return () => {}
  })

  const samples = soundSamples(
    (order) => state.tellPreview({ ...order, wish: unknownTrack }),
    (operation, { sound: musicId, volume }) => {
      const endData = api().musicData({ musicType: 0, musicId, cycle: 0, ...fields.sound(volume) })
      return tellNow('musicOperation', { operation, mode: toWake, volume: volume || 1, endData })
    },
    { ...SOUND, stop },
    { sound: FIRST_SOUND, volume: 1 },
  )

  async function keep(alarm: Alarm<SceneAlarm>): Promise<Outcome> {
    if (!(await state.ready())) return 'failed'
    const record = write(alarm)
    const before = alarm.record
    const outcome = await synced.save(record, before)
    // Also after a failure the next try needs the number as it is now. The server may just have added the alarm, and
    // must not add it twice. Or it has deleted the old one, and has to add it again: then there is no number.
    if (outcome === 'done' || record.seqid !== before?.seqid) alarm.record = record
    return outcome
  }

  /** The alarm that was previewed last. */
  let shown: SceneAlarm | undefined

  async function tellPreview(alarm?: Alarm<SceneAlarm>): Promise<Outcome> {
    const operation = alarm ? ALARM_OPERATION.preview : ALARM_OPERATION.endPreview
    if (alarm) shown = write(alarm)
    const record = shown ?? write(newAlarm())
    const endData = api().alarmData(operation, alarm ? fields.previewed(record) : fields.ended(record))
    const outcome = await tellNow('clockOperation', { operation, alarmSeqid: 0, endData })
    isConfirmed.value = outcome === 'done' && Boolean(alarm)
    return outcome
  }

  function isPreviewing() {
    const { alarmStatus, musicStatus, musicId } = state.reported ?? {}
    if (alarmStatus !== undefined) return alarmStatus === PREVIEWS
    // If the answer was lost, only the sound tells.
    const isHeard = musicStatus === 1 && musicId === shown?.musicSeqid
    return state.preview.isOn && (isConfirmed.value || isHeard)
  }

  return {
    most: 5,
    get news() {
      return state.news
    },
    called,
    offers,
    choices,
    explanation,
    snoozes,
    changeWakes,
    sounds: {
      quietest: 1,
      loudest: 16,
      playsChosen: options.playsChosen,
      list: async () => (await soundsOf(lamp.device.deviceType))?.allMusicClock,
      ...samples,
    },
    newAlarm,
    load: async () => (await synced.list())?.map(read),
    save(alarm) {
      alarm.volume ||= ifUnset.volume ?? 0
      return keep(alarm)
    },
    async turn(alarm) {
      if (!turn) return keep(alarm)
      if (!alarm.record || !(await state.ready())) return 'failed'
      return turn(write(alarm), alarm.record)
    },
    remove: async ({ record }) => (record && (await state.ready()) ? synced.remove(record) : 'failed'),
    lose: synced.lose,
    get previewing() {
      return isPreviewing()
    },
    preview: state.alarmPreview(
      tellPreview,
      (isOn) => (isOn ? {} : { ...sleepAidOff, ...unknownTrack }),
      // The last report may be older than the preview.
      () => isConfirmed.value || isPreviewing(),
    ),
  }
}
