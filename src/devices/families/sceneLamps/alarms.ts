/*
 * Carries a lamp's alarms between the screen's `Alarm`, the server's record and the form the lamp
 * takes. `write` merges a screen alarm into a full record, and `bring` turns that record into a
 * command for the lamp. Saving goes to the server first, since the lamp stores an alarm under the
 * number given there; switching and deleting go to the lamp first, and `afterLamp` brings the
 * earlier record back if the server refuses. All three wait for `ready` before anything is sent.
 * Trying out a sound or a whole alarm concerns the lamp alone.
 */
import { ref } from 'vue'
import { ALARM_OPERATION } from '../../../platform/kit/sceneLampApi'
import { api as server } from '../../../platform/server/client'
import { type LampAlarm, type SentAlarm, undated } from '../../../platform/server/lampRecords'
import { timestamp } from '../../../platform/time/clock'
import { soundsOf } from '../../music/deviceMusic'
import type { Alarm, Alarms } from '../alarms'
import type { Outcome } from '../outcome'
import { keptOutcome } from '../storedOutcome'
import type { SceneLamp } from './lamp'

const FIRST_SOUND = 31001
const BRIGHTEST = 100
const SOUND = { play: 1, pause: 2, volume: 3 }
/**
 * Handed to `tell` as the refusal that counts as done, so deleting an alarm the lamp doesn't have
 * still succeeds.
 */
const UNKNOWN = 4

/** Of a new alarm, what no screen shows. */
const unseen = {
  musicType: 0,
  musicPlayType: 0,
  musicFrom: 0,
  musicChannel: 0,
  sceneId: 100,
  smartFlag: 1,
  smartOffset: 20,
  aromaFlag: 0,
  oscillatorFlag: 20,
  lightIntensity: BRIGHTEST,
}
/**
 * Hides TypeScript's built-in `Record` within this module.
 */
type Record = SentAlarm & typeof unseen

/**
 * The whole record travels along, so that `write` can give back the fields no screen shows
 * unchanged. Light is on for an intensity above 0.
 */
const read = (record: LampAlarm): Alarm => ({
  record,
  on: record.isOpen === 1,
  hour: record.hour,
  minute: record.minute,
  days: record.weekday,
  light: record.lightIntensity > 0,
  music: true,
  sound: record.musicSeqid,
  volume: record.volum,
  snoozes: record.lazy,
  snoozeMinutes: record.duration,
  minutes: 0,
  since: record.updateTimeStamp ?? 0,
})

/**
 * Has no `record`, and by that `save` ends up adding it: `write` finds no `seqid` to copy.
 */
const first = (): Alarm => ({
  on: true,
  hour: 8,
  minute: 0,
  days: 0,
  light: true,
  music: true,
  sound: FIRST_SOUND,
  volume: 12,
  snoozes: 0,
  snoozeMinutes: 0,
  minutes: 0,
  since: 0,
})

/** The server knows the alarms of an account, but only a phone can bring them to the lamp. */
export function alarmsOf(lamp: SceneLamp): Alarms {
  const { api, link, look, ready, tell, stop } = lamp
  const { deviceId, deviceType } = lamp.device
  const { toWake } = lamp.manner.codes.sound

  const previewing = ref(false)
  // The inner function runs when the connection ends: a lost link leaves no preview showing as
  // running.
  link.whileConnected(() => () => {
    previewing.value = false
  })

  // Later spreads win: defaults first, then what the record already holds, then what the screen
  // shows. Light switched on keeps a stored intensity of 60, but a stored 0 becomes 100; switched
  // off it is written as 0, so the earlier intensity is not kept.
  function write(alarm: Alarm): Record {
    const record = undated({ ...unseen, cycle: 0, ...alarm.record } as LampAlarm & typeof unseen)
    return {
      ...record,
      deviceId,
      deviceType,
      isOpen: Number(alarm.on),
      hour: alarm.hour,
      minute: alarm.minute,
      weekday: alarm.days,
      lightIntensity: alarm.light ? record.lightIntensity || BRIGHTEST : 0,
      musicSeqid: alarm.sound,
      volum: alarm.volume,
      lazy: alarm.snoozes,
      duration: alarm.snoozeMinutes,
    }
  }

  /** Under the server's number. */
  function bring(record: Record) {
    // An alarm with days set is sent with timestamp 0; one without days carries the current time.
    const alarm = api().alarmContentData({
      alarmId: record.seqid ?? 0,
      alarmFlag: record.isOpen,
      smartFlag: record.smartFlag,
      smartOffset: record.smartOffset,
      hour: record.hour,
      minute: record.minute,
      week: record.weekday,
      lazyCount: record.lazy,
      lazyTime: record.duration,
      volume: record.volum,
      brightness: record.lightIntensity,
      oscillatorFlag: record.oscillatorFlag,
      musicType: record.musicType,
      musicId: record.musicSeqid,
      cycle: 1,
      timestamp: record.weekday ? 0 : timestamp(),
    })
    return tell('colockConfig', { number: 1, alarmListData: [alarm] })
  }

  // A volume of 0 is raised to 1, while an intensity of 0 stays, so an alarm without light is also
  // tried without it.
  const sampleOf = ({ musicSeqid, volum, lightIntensity }: Record) =>
    ({ musicType: 0, musicId: musicSeqid, volume: volum || 1, brightness: lightIntensity }) as const

  /** The sound that is being tried. */
  let heard: number | undefined
  // `then` is what the lamp's known mode becomes once it obeys: `musicStatus` is 0 after a pause
  // and 1 after playing or a change of volume.
  function playSound(operation: number, musicId: number, volume: number) {
    const endData = api().musicData({ musicType: 0, musicId, cycle: 0 })
    const then = { musicStatus: Number(operation !== SOUND.pause), musicId, volume }
    return tell('musicOperation', { operation, mode: toWake, volume: volume || 1, endData }, then)
  }

  /** What the server doesn't take is taken back from the lamp: both ring by what the screen shows. */
  async function afterLamp(told: Outcome, keep: () => ReturnType<typeof server.changeNearbyLampAlarm>, before: Record) {
    // When the lamp hasn't obeyed, the server isn't asked at all, so there is nothing to take
    // back. The outcome of `bring(before)` is not reported; the caller learns why the server
    // didn't keep the change.
    if (told !== 'done') return told
    const kept = keptOutcome(await keep())
    if (kept !== 'done') await bring(before)
    return kept
  }

  return {
    called: 'alarm',
    offers: ['light'],
    changeWakes: 'none',
    sounds: {
      quietest: 1,
      loudest: 16,
      list: async () => (await soundsOf(deviceType))?.allMusicClock,
      async play(sound, volume) {
        if (!(await ready())) return 'failed'
        // The sound already being heard only gets its new volume, so moving the volume control
        // doesn't start it again. `heard` changes only after the lamp has obeyed.
        const outcome = await playSound(sound === heard ? SOUND.volume : SOUND.play, sound, volume)
        if (outcome === 'done') heard = sound
        return outcome
      },
      stop() {
        const sound = heard ?? FIRST_SOUND
        // Forgotten before the lamp answers, so the next `play` starts the sound afresh even if it
        // is the same one.
        heard = undefined
        return playSound(SOUND.pause, sound, 1)
      },
    },
    first,
    async load() {
      const answer = await server.nearbyLampAlarms()
      if (!answer.ok) return undefined
      // The answer covers the whole account, so alarms of other lamps are left out by id and type
      // together.
      return answer.data.filter((alarm) => alarm.deviceId === deviceId && alarm.deviceType === deviceType).map(read)
    },
    async save(alarm) {
      if (!(await ready())) return 'failed'
      const record = write(alarm)
      // A number means the server knows the alarm. The lamp hears of the change only once the
      // server has kept it.
      if (record.seqid) {
        const kept = keptOutcome(await server.changeNearbyLampAlarm(record))
        return kept === 'done' ? bring(record) : kept
      }
      const added = await server.addNearbyLampAlarm(record)
      if (!added.ok) return keptOutcome(added)
      const numbered = { ...record, seqid: added.data.seqid }
      // Set before the lamp is told: if `bring` fails and the user saves again, the alarm is
      // changed under its number and not added a second time.
      alarm.record = numbered
      return bring(numbered)
    },
    async turn(alarm) {
      if (!(await ready())) return 'failed'
      const record = write(alarm)
      // The alarm arrives already switched, so its earlier state is the opposite: `isOpen` 1 gives
      // 0, and 0 gives 1.
      const before = { ...record, isOpen: 1 - record.isOpen }
      return afterLamp(await bring(record), () => server.changeNearbyLampAlarm(record), before)
    },
    async remove(alarm) {
      if (!(await ready())) return 'failed'
      const record = write(alarm)
      const { seqid = 0 } = record
      const endData = api().alarmData(ALARM_OPERATION.delete, { ...sampleOf(record), aromaRate: 0 })
      const command = { operation: ALARM_OPERATION.delete, alarmSeqid: seqid, endData }
      const told = await tell('clockOperation', command, {}, UNKNOWN)
      // Here `record` is also the earlier state: if the server doesn't delete it, the lamp gets
      // the same alarm back.
      return afterLamp(told, () => server.deleteNearbyLampAlarm({ seqid }), record)
    },
    get previewing() {
      return previewing.value
    },
    async preview(alarm) {
      const operation = alarm ? ALARM_OPERATION.preview : ALARM_OPERATION.endPreview
      const endData = api().alarmData(operation, alarm ? sampleOf(write(alarm)) : {})
      // Only beginning a preview waits for the lamp to be reachable. Ending one skips this and
      // goes out by `stop`, which fails on a lost link instead of looking for the lamp.
      if (alarm && !(await ready())) return 'failed'
      const outcome = await (alarm ? tell : stop)('clockOperation', { operation, alarmSeqid: 0, endData })
      if (outcome === 'done') previewing.value = Boolean(alarm)
      // The preview has changed light and sound, so the lamp is asked what it does now, whether or
      // not ending it succeeded.
      if (!alarm) await look()
      return outcome
    },
  }
}
