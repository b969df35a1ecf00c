/*
 * Chooses by its kind how a new bluetooth monitor is introduced to its user. A clip-on logs in and
 * is given its monitoring hours; `settle` then keeps the same hours on the phone and sends them to
 * the server. Two kinds of pillow just log in, and the remaining kinds can also wait for a press
 * of their button.
 */
import {
  type ClipOnApi,
  heardChanges,
  type MarkingPillowApi,
  type PillowApi,
} from '../../../platform/kit/bluetoothMonitors'
import { ask } from '../../../platform/kit/kit'
import { api as server } from '../../../platform/server/client'
import { local } from '../../../platform/storage/local'
import type { BoundDevice } from '../../kinds/boundDevice'
import { DEVICE_TYPE_K650T2, DEVICE_TYPE_W540A } from '../../kinds/codes'
import { getDeviceConfig } from '../../kinds/registry'
import type { MakeWelcome, Welcome } from '../welcome'
import { logInToClipOn } from './clipOns'
import { objectOf } from './objectOf'
import { logInToPillow } from './pillows'

const BUTTON = 240

function byButton(api: () => MarkingPillowApi): Welcome {
  return {
    api,
    // A press reaches `hear` through the callback, while `waits` only tells whether the pillow
    // took the request. `undo` has to pass the same `listen` that was registered.
    awaitButton(hear) {
      const pillow = api()
      const listen = heardChanges((changes) => {
        if (changes.some(({ status }) => status === BUTTON)) hear()
      })
      pillow.registCollectionStatusCallback(listen)
      const wait = { operationType: BUTTON, value: 0, _retryTimes: 3, _retryInterval: 500 }
      return {
        waits: ask(pillow, 'postNotify', wait).then(({ ok }) => ok),
        undo: () => pillow.unRegistCollectionStatusCallback(listen),
      }
    },
    introduce: (info) => logInToPillow(api(), info),
  }
}

/** Nine hours from ten in the evening on, until its user chooses others. */
const HOURS = { startHour: 22, startMinute: 0, endHour: 7, endMinute: 0 }
const EVERY_DAY = 127

function tellHours({ deviceId, deviceName, deviceType }: BoundDevice) {
  local.set(`pinorLetMonitor_${deviceId}`, HOURS)
  server.setClipOnHours({ deviceId, deviceName, deviceType, ...HOURS, weekday: EVERY_DAY, flag: 1 })
}

const clipOn = (api: () => ClipOnApi): Welcome => ({
  api,
  async introduce() {
    // The duration is in minutes: 9 * 60 = 540 leads from 22:00 to 7:00. It isn't derived from
    // HOURS, so both must change together.
    const hours = { hour: HOURS.startHour, minute: HOURS.startMinute, duration: 9 * 60, week: EVERY_DAY }
    return (await logInToClipOn(api())) && (await ask(api(), 'setMonitorTime', { ...hours, _retryTimes: 2 })).ok
  },
  settle: tellHours,
})

const welcome: MakeWelcome = (kind) => {
  if (getDeviceConfig(kind).clipOn) return clipOn(objectOf<ClipOnApi>(kind))
  if (kind !== DEVICE_TYPE_W540A && kind !== DEVICE_TYPE_K650T2) return byButton(objectOf<MarkingPillowApi>(kind))
  const api = objectOf<PillowApi>(kind)
  return { api, introduce: (info) => logInToPillow(api(), info) }
}

export default welcome
