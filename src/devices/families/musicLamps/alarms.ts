import { api as server } from '../../../platform/server/client'
import type { BoundDevice } from '../../kinds/boundDevice'
import type { AlarmManner } from '../sceneLamps/alarms'
import { lampFirst } from '../sceneLamps/books'
import { nearbyAlarms } from '../sceneLamps/nearbyAlarms'

export const alarmManner = (device: BoundDevice): AlarmManner => ({
  called: 'alarm',
  offers: ['light'],
  changeWakes: 'none',
  unseen: { musicFrom: 0, musicChannel: 0 },
  first: {},
  usual: { light: 100, scent: 0 },
  snooze: { times: 'lazy', minutes: 'duration' },
  keep: lampFirst(nearbyAlarms(device, server.nearbyLampAlarms, server.addNearbyLampAlarm)),
})
