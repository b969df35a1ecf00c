/*
 * Supplies the settings that the shared scene lamp alarms need for one device: fixed defaults,
 * conversions of records, the server calls and a storage key scoped to the device.
 */
import { api as server } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { scoped } from '../../../platform/storage/local'
import { type AlarmOptions, sampleOf } from '../../protocols/sceneLamps/alarms'
import { nearbyAlarms } from '../../protocols/sceneLamps/nearbyAlarms'

export const alarmOptions = (device: BoundDevice): AlarmOptions => ({
  called: 'alarm',
  offers: ['light'],
  changeWakes: 'none',
  hiddenFields: { musicFrom: 0, musicChannel: 0 },
  newAlarm: {},
  choices: {},
  ifUnset: { light: 100, aroma: 0 },
  snooze: { times: 'lazy', minutes: 'duration' },
  fields: {
    stored: () => ({ cycle: 1 }),
    // The later entries win over those of `sampleOf`: the volume comes from the record's `volum`,
    // and `aromaRate` is 0 whatever the sample holds.
    deleted: (record) => ({ ...sampleOf(record), volume: record.volum, aromaRate: 0 }),
    previewed: sampleOf,
    ended: () => ({}),
    sound: () => ({}),
  },
  server: nearbyAlarms(device, server.nearbyLampAlarms, server.addNearbyLampAlarm),
  key: scoped(device.deviceId, 'ql438BAlarmArrears'),
  lampFirst: true,
})
