import { Refused } from '../faults'
import { numbers } from './lampRoutes'
import type { AlarmRecord, Pairing } from './lampSettings'
import type { Call, Routes } from './server'

/** The alarm of a new clock: at seven, and switched off. */
const builtIn: AlarmRecord = {
  seqid: 0,
  deviceType: 53,
  isOpen: 0,
  available: 1,
  hour: 7,
  minute: 0,
  weekday: 127,
  lightIntensity: 100,
  volum: 16,
  musicSeqid: 31073,
  cycle: 3,
  lazy: 5,
  smartFlag: 1,
  smartOffset: 20,
  timestamp: 0,
}

/** The user's clock of this kind. An account has at most one. */
function ownClock({ account, fields, server }: Call) {
  const clock = server.devices.of(account.userId).find(({ deviceType }) => deviceType === Number(fields.deviceType))
  if (!clock) throw new Refused(2025)
  const settings = server.lamps.of(clock.deviceId)
  settings.clockAlarms ??= [{ updated: 0, record: builtIn }]
  return { ...clock, settings, alarms: settings.clockAlarms }
}

/** Adds an alarm, or changes the one with the same `seqid`. With `available` 0 it deletes it. */
function changeAlarm(call: Call) {
  const { deviceId, settings, alarms } = ownClock(call)
  for (const name of ['seqid', 'isOpen', 'available', 'hour', 'minute', 'weekday']) void call.fields[name]
  const record = numbers(call) as AlarmRecord
  const others = alarms.filter((alarm) => alarm.record.seqid !== record.seqid)
  const changed = record.available ? [...others, { updated: call.clock.now(), record }] : others
  settings.clockAlarms = changed.sort((one, other) => one.record.seqid - other.record.seqid)
  try {
    call.server.lamps.tellLamp(deviceId)
  } catch (refusal) {
    // An offline clock gets the change later. A clock that is being set up never gets it.
    if (refusal instanceof Refused && refusal.status === 16) settings.clockAlarms = alarms
    throw refusal
  }
}

export const clockRoutes: Routes = {
  'POST /pro/td650/clock/config/get': (call) =>
    ownClock(call).alarms.map(({ updated, record }) => ({ ...record, updateTimeStamp: Math.floor(updated / 1000) })),
  'POST /pro/td650/clock/config/update': changeAlarm,
  'POST /pro/td650/clock/config/getIntelligentDevice': ({ fields: { deviceId }, server }) => ({
    deviceId,
    ...server.lamps.pairingOf(deviceId),
  }),
  'POST /pro/td650/clock/config/addIntelligentDevice'(call) {
    const { deviceId } = call.fields
    const { lamps, devices } = call.server
    devices.own(call.account.userId, deviceId)
    lamps.of(deviceId).pairing = { ...lamps.pairingOf(deviceId), ...(numbers(call) as Partial<Pairing>) } as Pairing
  },
}
