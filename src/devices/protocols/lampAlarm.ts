import type { LampAlarm, SentAlarm } from '../../platform/server/lampRecords'
import type { Alarm } from '../capabilities/alarms'
import type { BoundDevice } from '../kinds/boundDevice'

/** The server answers what it has for all devices of an account. */
export const belongsTo =
  ({ deviceId, deviceType }: BoundDevice) =>
  (record: Pick<BoundDevice, 'deviceId' | 'deviceType'>) =>
    record.deviceId === deviceId && record.deviceType === deviceType

/** The server may not say which number it has given to a new alarm: of those that ring at its time the last one has it. */
export const numberOfNew = (alarms: LampAlarm[], { hour, minute, weekday }: SentAlarm) =>
  alarms
    .filter((alarm) => alarm.hour === hour && alarm.minute === minute && alarm.weekday === weekday)
    .map(({ seqid }) => seqid)
    .sort((one, other) => other - one)[0] as number | undefined

/** With what every new one begins. */
export const newAlarm = { on: true, hour: 8, minute: 0, days: 0, light: true, music: true, since: 0 }

/** What means the same in the server's record of an alarm, whatever lamp it is for. */
export const alarmFrom = <Own extends SentAlarm & Pick<LampAlarm, 'updateTimeStamp'>>(record: Own) => ({
  record,
  on: record.isOpen === 1,
  hour: record.hour,
  minute: record.minute,
  days: record.weekday,
  sound: record.musicSeqid,
  since: record.updateTimeStamp ?? 0,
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
