/*
 * Picks by kind how a new monitor is set up for its user, as steps that the onboarding calls. A
 * clip-on is introduced and given default hours; a pillow that marks nights waits for its button
 * and then logs in; the two plain kinds just log in. Each variant takes a function for the kit's
 * object and calls it again in each step.
 */
import { ask } from '../../../platform/kit/ask'
import { type ClipOnApi, changeListener, type MarkingPillowApi } from '../../../platform/kit/bluetoothMonitors'
import { api as server } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { DEFAULT_HOURS, keepHours } from '../../bound/workingHours'
import { DEVICE_TYPE_K650T2, DEVICE_TYPE_W540A } from '../../kinds/codes'
import { getDeviceConfig } from '../../kinds/registry'
import type { MakeOnboarding, Onboarding } from '../../onboarding/onboarding'
import { logIn } from '../../protocols/logIn'
import { asMonitorTime, introduceToClipOn } from './clipOns'
import { clipOns, kitObjectOf, markingPillows, plainPillows } from './kitObject'

const BUTTON = 240
/** Milliseconds. */
const SETTLES = 1000

function byButton(api: () => MarkingPillowApi): Onboarding {
  return {
    api,
    infoCall: 'getDeviceSystemInfo',
    awaitButton(listener) {
      const pillow = api()
      const listen = changeListener((changes) => {
        if (changes.some(({ status }) => status === BUTTON)) listener()
      })
      // Registered before the request goes out, so that a press right after it is heard.
      pillow.registCollectionStatusCallback(listen)
      const wait = { operationType: BUTTON, value: 0, _retryTimes: 3, _retryInterval: 500 }
      // `waits` only tells whether the pillow took the request; the press itself arrives through
      // `listener`.
      return {
        waits: ask(pillow, 'postNotify', wait).then(({ ok }) => ok),
        undo: () => pillow.unRegistCollectionStatusCallback(),
      }
    },
    async tellUser(info) {
      // After its button was pressed, the pillow accepts no login for a moment.
      await new Promise((resolve) => setTimeout(resolve, SETTLES))
      return logIn(api(), info, { _retryTimes: 3, _retryInterval: 300 })
    },
  }
}

const EVERY_DAY = 127

function tellHours({ deviceId, deviceName, deviceType }: BoundDevice) {
  // The same hours that `tellUser` sent to the monitor, so phone, server and monitor agree.
  keepHours(deviceId, DEFAULT_HOURS)
  server.setClipOnHours({ deviceId, deviceName, deviceType, ...DEFAULT_HOURS, weekday: EVERY_DAY, flag: 1 })
}

const clipOn = (api: () => ClipOnApi): Onboarding => ({
  api,
  infoCall: 'getSystemInfo',
  // The hours are only sent after a successful introduction, and both must succeed for a true
  // result.
  tellUser: async () =>
    (await introduceToClipOn(api())) &&
    (await ask(api(), 'setMonitorTime', { ...asMonitorTime(DEFAULT_HOURS), _retryTimes: 2 })).ok,
  afterBinding: tellHours,
})

const onboarding: MakeOnboarding = (kind) => {
  if (getDeviceConfig(kind).clipOn) return clipOn(kitObjectOf(kind, clipOns))
  // A kind that is neither a clip-on nor named here goes by the button.
  if (kind !== DEVICE_TYPE_W540A && kind !== DEVICE_TYPE_K650T2) return byButton(kitObjectOf(kind, markingPillows))
  const api = kitObjectOf(kind, plainPillows)
  return { api, tellUser: (info) => logIn(api(), info) }
}

export default onboarding
