import {
  getDeviceConfig,
  interConnectMatch,
  isMonitorDevice,
  isOverDeviceServer,
  isPhone,
} from '../../devices/kinds/registry'
import type { BedPlaces } from '../../devices/onboarding/onboarding'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import type { TextKey } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { replace } from '../navigation'
import { ask } from './ask'

/** The role that the new device could take over from another one, if any. The user decides about it. */
function rivalOf({ deviceType }: BoundDevice) {
  const { sleepAid, monitor } = getSleepAidAndMonitorDevice()
  const isRival = (holder: BoundDevice) => !isPhone(holder.deviceType) && holder.deviceType !== deviceType
  if (isMonitorDevice(deviceType) && isRival(monitor)) return 'monitor'
  if (interConnectMatch(monitor.deviceType, deviceType) && isRival(sleepAid)) return 'sleepAid'
  return undefined
}

const takeover = { monitor: 'device_monitor_several', sleepAid: 'device_sleepaid_several' } as const

export const askForRole = (content: TextKey) =>
  ask({ content, confirm: 'device_change_yes', cancel: 'device_change_no', stacked: true })

/** Warns that nights on the old monitor will not be synced any more. */
const isSure = async () =>
  (await ask({ content: 'change_main_monitor', confirm: 'go_on', cancel: 'give_up' })) === 'confirm'

/** Goes to the home page after a device was added. If needed, asks first whether it takes over a role. */
export async function beginWith(device: BoundDevice) {
  const { deviceType } = device
  const { clipOn, twoSided } = getDeviceConfig(deviceType)
  const rival = rivalOf(device)
  if (!rival) return replace(clipOn ? '/pinorMonitorGuide' : '/index', { deviceType })
  const isWanted = (await askForRole(takeover[rival])) === 'confirm'
  const isWarned = rival === 'monitor' && isOverDeviceServer(deviceType) && !twoSided
  if (!isWanted || (isWarned && !(await isSure()))) return replace('/index')
  replace('/interconnect', { deviceType, next: '/index' })
}

export const welcome = () =>
  ask({
    title: 'add_device_success',
    content: 'bind_success_msg',
    confirm: 'start_taste',
    cancel: 'add_more_device',
    stacked: true,
    mustAnswer: true,
  })

/** Searches for the next device. Going back from there leads to the home page. */
const addMore = () => replace('/autosearch', { next: '/index' })

/**
 * Shows that a device was added. The user starts with it or adds another one. Beds for two have their own page for
 * that. Doesn't wait for the answer, so that callers can remove what covers the question.
 */
export async function celebrate(device: BoundDevice, bed?: BedPlaces, more: () => unknown = addMore) {
  if (getDeviceConfig(device.deviceType).twoSided) return replace('/addr600success', { device, bed })
  welcome().then((answer) => (answer === 'confirm' ? beginWith(device) : more()))
}
