import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { LampAlarm, SentAlarm } from '../../platform/server/lampRecords'
import type { Alarm } from '../capabilities/alarms'

/** The server's lists contain the entries of all devices in the account. */
export const belongsTo =
  ({ deviceId, deviceType }: BoundDevice) =>
  (record: Pick<BoundDevice, 'deviceId' | 'deviceType'>) =>
    record.deviceId === deviceId && record.deviceType === deviceType

/** The server may not answer the number of a new alarm. It is the highest among the alarms with the same time. */
export const numberOfNew = (alarms: LampAlarm[], { hour, minute, weekday }: SentAlarm) =>
  alarms
    .filter((alarm) => alarm.hour === hour && alarm.minute === minute && alarm.weekday === weekday)
    .map(({ seqid }) => seqid)
    .sort((one, other) => other - one)[0] as number | undefined

/** The defaults that new alarms of all lamps share. */
export const defaultAlarm = { on: true, hour: 8, minute: 0, days: 0, light: true, music: true, since: 0 }

/** The fields of the server's record that mean the same for all lamps. */
export const alarmFrom = <Own extends SentAlarm & Pick<LampAlarm, 'updateTimeStamp'>>(record: Own) => ({
  record,
  id: record.seqid,
  on: record.isOpen === 1,
  hour: record.hour,
  minute: record.minute,
  days: record.weekday,
  sound: record.musicSeqid,
  since: record.updateTimeStamp,
})

export const asRecord = (alarm: Alarm, { deviceId, deviceType }: BoundDevice) => ({
  deviceId,
  deviceType,
  isOpen: Number(alarm.on),
  hour: alarm.hour,
  minute: alarm.minute,
  weekday: alarm.days,
  musicSeqid: alarm.sound,
})
