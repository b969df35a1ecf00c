import type { Reader } from '../../../platform/read'
import { api as server } from '../../../platform/server/client'
import { lampAlarm } from '../../../platform/server/lampRecords'
import { scoped } from '../../../platform/storage/local'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { AlarmManner, SceneAlarm } from '../sceneLamps/alarms'
import { serverFirst } from '../sceneLamps/books'
import { nearbyAlarms } from '../sceneLamps/nearbyAlarms'

export const alarmManner = (device: BoundDevice): AlarmManner => ({
  called: 'alarm',
  explanation: 'slap_snooze',
  offers: ['light', 'aroma', 'snooze'],
  unseen: { musicPlayType: 1 },
  first: { aroma: true, volume: 10, snoozes: 1, snoozeMinutes: 5 },
  playsChosen: true,
  usual: { light: 60, scent: 2 },
  snooze: { times: 'cycle', minutes: 'lazy' },
  keep: serverFirst(
    nearbyAlarms(device, server.aromaLightAlarms, server.addAromaLightAlarm),
    lampAlarm as unknown as Reader<SceneAlarm>,
    scoped(device.deviceId, 'rv22605AlarmArrears'),
    { isOpen: 0 },
  ),
})
