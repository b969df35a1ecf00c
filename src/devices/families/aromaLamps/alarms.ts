import { api as server } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { scoped } from '../../../platform/storage/local'
import type { AlarmOptions } from '../../protocols/sceneLamps/alarms'
import { nearbyAlarms, readAlarm } from '../../protocols/sceneLamps/nearbyAlarms'
import { syncedList } from '../../protocols/sceneLamps/syncedList'

export const alarmOptions = (device: BoundDevice): AlarmOptions => ({
  called: 'alarm',
  explanation: 'slap_snooze',
  offers: ['light', 'aroma', 'snooze'],
  unseen: { musicPlayType: 1 },
  first: { aroma: true, volume: 10, snoozes: 1, snoozeMinutes: 5 },
  choices: { snoozeMinutes: [5, 10, 15] },
  playsChosen: true,
  usual: { light: 60, aroma: 2, volume: 10 },
  snooze: { times: 'cycle', minutes: 'lazy' },
  keep: syncedList(nearbyAlarms(device, server.aromaLightAlarms, server.addAromaLightAlarm), {
    read: readAlarm,
    key: scoped(device.deviceId, 'rv22605AlarmArrears'),
    shownAsOff: { isOpen: 0 },
  }),
})
