/*
 * Controls the scent of the aroma light and keeps its timers both on the server and in the light.
 * `aromaOf` sends a change at once and remembers the rate when the light has confirmed. For
 * timers, `onServer` and `inLamp` describe the two stores, and `syncedList` works on both, with a
 * key for what is still owed to the light. Entries pass through `read` on their way to the screen
 * and are built into new records by `save`.
 */
import { type AromaLightApi, TIMER_OPERATION } from '../../../platform/kit/aromaLightApi'
import type { Read } from '../../../platform/read'
import { api as server } from '../../../platform/server/client'
import { type AromaTime, newOrListedAromaTime } from '../../../platform/server/lampRecords'
import { scoped } from '../../../platform/storage/local'
import type { AromaTimer, AromaTimers } from '../../capabilities/aroma'
import { makeAroma, timerChoices } from '../../protocols/aroma'
import { belongsTo } from '../../protocols/lampAlarm'
import type { SceneLamp } from '../../protocols/sceneLamps/lamp'
import type { ServerList } from '../../protocols/sceneLamps/serverList'
import { type LampStore, syncedList } from '../../protocols/sceneLamps/syncedList'
import type { AromaLightSettings } from './light'

type AromaLight = SceneLamp<AromaLightApi>

/**
 * Off is 0 here, so a remembered rate of 0 also says that the scent was switched off.
 */
const numbers = { off: 0, slow: 1, moderate: 2, fast: 3 }
export const DEFAULT_RATE = numbers.moderate

export const aromaOf = ({ state, tellNow }: AromaLight, last: AromaLightSettings) =>
  makeAroma(
    state,
    numbers,
    () => last.settings.rate,
    async (on, rate) => {
      // Switching off sends rate 0 whatever was chosen: `on` false with rate 3 becomes `operation`
      // 0, `rate` 0.
      const command = { operation: Number(on), mode: 2, rate: on ? rate : 0 } as const
      const outcome = await tellNow('fragranceOperation', command)
      // After switching off this stores 0, so the earlier rate is gone, and the next sleep aid
      // needs a default.
      if (outcome === 'done') last.remember({ rate: command.rate })
      return outcome
    },
  )

/**
 * Covers both a timer that has no `seqId` yet and one that the server has listed.
 */
type TimerRecord = Read<typeof newOrListedAromaTime>

const read = (record: TimerRecord): AromaTimer<TimerRecord> => ({
  record,
  id: record.seqId,
  on: record.status === 1,
  hour: record.startHour,
  minute: record.startMin,
  lasts: record.lastMin,
})

/**
 * All seven day bits: 1 + 2 + 4 + 8 + 16 + 32 + 64.
 */
const EVERY_DAY = 127

export function aromaTimersOf(light: AromaLight): AromaTimers<TimerRecord> {
  const { device, api, link, state } = light
  const { deviceId, deviceType } = device

  const onServer: ServerList<TimerRecord> = {
    number: 'seqId',
    async list() {
      const answer = await server.aromaTimes({ deviceType, deviceId })
      // `undefined` tells a failed request from a device without timers.
      return answer.ok ? answer.data.filter(belongsTo(device)) : undefined
    },
    add: server.addAromaTime,
    change: (time) => server.changeAromaTime(time as AromaTime),
    drop: ({ seqId = 0 }) => server.deleteAromaTime({ seqId }),
  }

  const inLamp: LampStore<TimerRecord> = {
    // The record has no rate and no days, so they are filled in here. A timer for 21:00 that lasts
    // 90 minutes goes out with hour 21, minute 0, duration 90, rate 2 and week 127.
    write({ seqId = 0, status: isOpen, startHour: hour, startMin: minute, lastMin: duration }) {
      const timer = { seqId, isOpen, rate: DEFAULT_RATE, week: EVERY_DAY, hour, minute, duration }
      const { write: operation } = TIMER_OPERATION
      // `timingData` gets the same operation as the command around it, so the two must be changed
      // together.
      return light.write('timingSwitchConfig', { operation, endData: api().timingData(timer, operation) })
    },
    // Deleting uses the same command as writing; the operation tells them apart, and the number is
    // enough.
    drop({ seqId = 0 }) {
      const { delete: operation } = TIMER_OPERATION
      return light.write('timingSwitchConfig', { operation, endData: api().timingData({ seqId }, operation) })
    },
  }

  // Timers that the light lacks are shown with status 0, because they wouldn't start. The key
  // contains the device, so two lights don't mix up what they are owed.
  const timers = syncedList(onServer, inLamp, {
    read: newOrListedAromaTime,
    key: scoped(deviceId, 'rv22605AromaArrears'),
    shownAsOff: { status: 0 },
  })

  // With each new connection the light gets what it has missed, but not before `ready` has
  // resolved.
  link.whileConnected(() => {
    state.ready().then(timers.catchUp)
    // Nothing has to be undone when the connection ends.
    return () => {}
  })

  return {
    ...timerChoices,
    most: 5,
    get news() {
      return state.news
    },
    load: async () => (await timers.list())?.map(read),
    async save(timer) {
      // Checked before the server is asked, so that a save without the light changes neither
      // store.
      if (!(await state.ready())) return 'failed'
      const before = timer.record
      const { on, hour: startHour, minute: startMin, lasts: lastMin } = timer
      // A new object, not the old record: `before` must keep its number for the comparison below,
      // as saving can put another one into `time`.
      const time: TimerRecord = {
        ...(before && { seqId: before.seqId }),
        deviceType,
        deviceId,
        startHour,
        startMin,
        lastMin,
        status: Number(on),
      }
      const outcome = await timers.save(time, before)
      // With another number the server has added it as a new one, or will do so at the next try.
      if (outcome === 'done' || time.seqId !== before?.seqId) timer.record = time
      return outcome
    },
    // An entry without a record was never saved, so there is nothing that could be deleted.
    remove: async ({ record }) => (record && (await state.ready()) ? timers.remove(record) : 'failed'),
    lose: timers.lose,
  }
}
