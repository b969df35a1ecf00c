/*
 * Describes to the shared alarm code what is particular to this light: what an alarm offers, the
 * values it starts with, and how a stored record becomes the fields of the light's commands. The
 * server's list and the storage key are tied to the one device that is passed in.
 */
import type { AromaSample } from '../../../platform/kit/sceneLampApi'
import { api as server } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { scoped } from '../../../platform/storage/local'
import { type AlarmOptions, type SceneAlarm, sampleOf } from '../../protocols/sceneLamps/alarms'
import { nearbyAlarms } from '../../protocols/sceneLamps/nearbyAlarms'

/**
 * Order matters: `sampleOf` may replace the `alarmId` of 0, whereas the music, rate and cycle
 * below it replace whatever it returns.
 */
const aromaSampleOf = (record: SceneAlarm): AromaSample => ({
  alarmId: 0,
  ...sampleOf(record),
  musicSeqid: record.musicSeqid,
  aromaRate: record.aromaFlag,
  cycle: 0,
})

export const alarmOptions = (device: BoundDevice): AlarmOptions => ({
  called: 'alarm',
  explanation: 'slap_snooze',
  offers: ['light', 'aroma', 'snooze'],
  hiddenFields: { musicPlayType: 1 },
  newAlarm: { aroma: true, volume: 10, snoozes: 1, snoozeMinutes: 5 },
  choices: { snoozeMinutes: [5, 10, 15] },
  playsChosen: true,
  ifUnset: { light: 60, aroma: 2, volume: 10 },
  snooze: { times: 'cycle', minutes: 'lazy' },
  fields: {
    // The record keeps the rate as `aromaFlag`, but the light expects it as `aromaRate`.
    stored: ({ cycle, aromaFlag: aromaRate }) => ({ cycle, aromaRate }),
    // The server's `seqid` is also the alarm's number in the light.
    deleted: ({ seqid = 0 }) => ({ alarmId: seqid }),
    previewed: aromaSampleOf,
    ended: aromaSampleOf,
    sound: (volum) => ({ volum }),
  },
  server: nearbyAlarms(device, server.aromaLightAlarms, server.addAromaLightAlarm),
  key: scoped(device.deviceId, 'rv22605AlarmArrears'),
})
