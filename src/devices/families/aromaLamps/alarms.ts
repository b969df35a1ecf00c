import { api as server } from '../../../platform/server/client'
import { scoped } from '../../../platform/storage/local'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { AlarmManner } from '../../protocols/sceneLamps/alarms'
import { keepBooks } from '../../protocols/sceneLamps/books'
import { nearbyAlarms, readAlarm } from '../../protocols/sceneLamps/nearbyAlarms'

export const alarmManner = (device: BoundDevice): AlarmManner => ({
  called: 'alarm',
  explanation: 'slap_snooze',
  offers: ['light', 'aroma', 'snooze'],
  unseen: { musicPlayType: 1 },
  first: { aroma: true, volume: 10, snoozes: 1, snoozeMinutes: 5 },
  playsChosen: true,
  usual: { light: 60, scent: 2 },
  snooze: { times: 'cycle', minutes: 'lazy' },
  keep: keepBooks(nearbyAlarms(device, server.aromaLightAlarms, server.addAromaLightAlarm), {
    read: readAlarm,
    key: scoped(device.deviceId, 'rv22605AlarmArrears'),
    silent: { isOpen: 0 },
  }),
})
