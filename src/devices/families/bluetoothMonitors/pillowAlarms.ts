import { kit } from '../../../platform/kit/kit'
import type { MusicPillowApi, PillowAlarm } from '../../../platform/kit/musicPillow'
import type { Sent } from '../../../platform/kit/operation'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { local, scoped } from '../../../platform/storage/local'
import { timestamp } from '../../../platform/time/clock'
import type { Alarm, Alarms, GettingUp, GettingUpSetting } from '../../capabilities/alarms'
import { orUnconfirmed, outcomeOf } from '../../capabilities/outcome'
import { setting } from '../../capabilities/setting'
import type { BluetoothConnection } from '../../links/overBluetooth'
import { soundsOf } from '../../music/deviceMusic'
import { freeNumber } from '../../protocols/freeNumber'
import { soundSamples } from '../../protocols/soundSamples'
import type { pillowMusic } from './pillowMusic'

type Link = BluetoothConnection<MusicPillowApi>

/** Milliseconds in which a late answer still arrives. */
const LATE = 5000

/**
 * Asks a second time, with more time, if the pillow doesn't answer. It may have switched an alarm off, and only the
 * answer was lost: then the app would still show the alarm as on.
 */
const asker =
  (link: Link) =>
  async <Name extends keyof MusicPillowApi>(name: Name, record: Sent<MusicPillowApi, Name>) => {
    const answer = await link.ask(name, record)
    const isMissing = !answer.ok && answer.code === kit().BLE_RET.status.timeout && link.state === 'connected'
    return isMissing ? link.ask(name, { ...record, timeout: LATE }) : answer
  }

const SLOTS = [0, 1, 2, 3, 4]
const FIRST_SOUND = 31166
const SNOOZES = 3
const DEFAULTS = { smartMinutes: 15, snoozeMinutes: 5 }
/** The minutes that the user can choose instead. */
const choices = { smartMinutes: [15, 20, 30], snoozeMinutes: [5, 10, 15] }
const PREVIEW = { stop: 0, play: 1, volume: 2 }

/** The fields of a new alarm that no screen shows. */
const hiddenFields = { timestamp: 0, brightness: 100 }

/** What `invalid` says of a slot is the opposite of its name. */
const SLOT = { free: 0, used: 1 }
const isUsed = ({ invalid }: PillowAlarm) => invalid !== SLOT.free

const read = (record: PillowAlarm): Alarm<PillowAlarm> => ({
  record,
  id: record.id,
  on: record.enable === 1,
  hour: record.hour,
  minute: record.minute,
  days: record.repeat,
  light: false,
  music: true,
  sound: record.musicId,
  volume: record.volume,
  smart: record.smartOpen === 1,
  smartMinutes: record.smartOffset,
  snoozes: SNOOZES,
  snoozeMinutes: record.snoozeLength,
  // Older apps have stored 0. Then it is unknown whether an alarm that rings once has already rung.
  since: record.timestamp || undefined,
})

/** Tells later whether an alarm that rings once has already rung. */
const changedNow = (days: number) => (days ? {} : { timestamp: timestamp() })

const write = (alarm: Alarm): Omit<PillowAlarm, 'id'> => ({
  ...hiddenFields,
  ...alarm.record,
  enable: Number(alarm.on),
  hour: alarm.hour,
  minute: alarm.minute,
  repeat: alarm.days,
  smartOpen: Number(alarm.smart),
  smartOffset: alarm.smartMinutes ?? DEFAULTS.smartMinutes,
  snoozeCount: SNOOZES,
  snoozeLength: alarm.snoozeMinutes,
  volume: alarm.volume,
  musicId: alarm.sound,
  ...changedNow(alarm.days),
  invalid: SLOT.used,
})

const newAlarm = (): Alarm<PillowAlarm> => ({
  on: true,
  hour: 8,
  minute: 0,
  days: 127,
  light: false,
  music: true,
  sound: FIRST_SOUND,
  volume: 8,
  smart: true,
  snoozes: SNOOZES,
  ...DEFAULTS,
})

const tipOf = ({ deviceType }: BoundDevice) => scoped(deviceType, 'leftPillowTips')
export const forgetTip = (device: BoundDevice) => local.remove(tipOf(device))

function gettingUp(ask: ReturnType<typeof asker>, device: BoundDevice): GettingUpSetting {
  const own = setting<GettingUp>(
    async () => {
      const answer = await ask('getLeavePillowAlarmConfig', { timeout: 2000 })
      return answer.ok
        ? { on: answer.data.status === 1, action: answer.data.operation === 1 ? 'silence' : 'snooze' }
        : undefined
    },
    async ({ on, action }) => {
      const command = { status: Number(on), operation: Number(action === 'silence'), timeout: 1000 }
      return outcomeOf(await ask('leavePillowAlarmConfig', command))
    },
  )
  return Object.defineProperties(own as GettingUpSetting, {
    explained: {
      get: () => local.get(tipOf(device)) === true,
      set: (explained: boolean) => local.set(tipOf(device), explained),
    },
  })
}

/** The alarms are only stored in the pillow, and ring without a phone. */
export function pillowAlarms(
  link: Link,
  device: BoundDevice,
  tellPreview: ReturnType<typeof pillowMusic>['tellPreview'],
): Alarms<PillowAlarm> {
  const ask = asker(link)
  async function list() {
    const answer = await ask('getAlarmConfig', { timeout: 1000 })
    return answer.ok ? answer.data.filter(isUsed) : undefined
  }
  const keep = async (alarm: PillowAlarm) =>
    orUnconfirmed(outcomeOf(await ask('setAlarmConfig', { ...alarm, timeout: 2000 })))

  const samples = soundSamples(
    (order) => tellPreview({ ...order, wish: {} }),
    async (operation, { sound: musicId, volume }) =>
      outcomeOf(await link.askNow('alarmMusicPreview', { operation, musicId, volume, timeout: 2000 })),
    PREVIEW,
    { sound: FIRST_SOUND, volume: newAlarm().volume },
  )

  const onGettingUp = gettingUp(ask, device)
  /** While the pillow is connected, no other phone can change this. */
  let knowsGettingUp = false
  link.whileConnected(() => () => {
    knowsGettingUp = false
  })

  return {
    called: 'alarm',
    inDevice: true,
    most: SLOTS.length,
    offers: ['smart'],
    choices,
    explanation: 'snooze_content',
    changeWakes: 'none',
    sounds: {
      quietest: 2,
      loudest: 16,
      step: 2,
      list: async () => (await soundsOf(device.deviceType))?.allMusicClock,
      ...samples,
    },
    newAlarm,
    /** The page shows them with the setting for getting up, and tries again until it has both. */
    async load() {
      knowsGettingUp ||= Boolean(await onGettingUp.load())
      return knowsGettingUp ? (await list())?.map(read) : undefined
    },
    async save(alarm) {
      const record = write(alarm)
      const known = alarm.record
      const others = known ? [] : await list()
      if (!others) return 'unconfirmed'
      const taken = others.map((other) => other.id)
      const id = known?.id ?? freeNumber(SLOTS, taken)
      if (id === undefined) return 'failed'
      alarm.record = { ...record, id }
      return keep({ ...record, id })
    },
    turn: async ({ record, on, days }) =>
      record ? keep({ ...record, ...changedNow(days), enable: Number(on) }) : 'failed',
    remove: async ({ record }) => (record ? keep({ ...record, invalid: SLOT.free }) : 'failed'),
    gettingUp: onGettingUp,
  }
}
