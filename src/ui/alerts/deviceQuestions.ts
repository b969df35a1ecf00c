import type { BoundDevice } from '../../devices/kinds/boundDevice'
import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName } from '../../devices/kinds/display'
import { isPhone } from '../../devices/kinds/predicates'
import { getDeviceConfig, interConnectMatch, isMonitorDevice } from '../../devices/kinds/registry'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { goDeviceConnectFailed } from '../help'
import { go, hasScreen, replace } from '../navigation'
import { ask } from './ask'

/** Whoever has a main monitor or a sleep aid already decides whether the new device takes its place. */
function rivalOf({ deviceType }: BoundDevice) {
  const [sleepAid, monitor] = getSleepAidAndMonitorDevice()
  const isRival = (holder: BoundDevice) => !isPhone(holder.deviceType) && holder.deviceType !== deviceType
  if (isMonitorDevice(deviceType) && isRival(monitor)) return 'monitor'
  if (interConnectMatch(monitor.deviceType, deviceType) && isRival(sleepAid)) return 'sleepAid'
  return undefined
}

const takeover = {
  monitor: { content: 'device_monitor_several', warning: 'change_main_monitor', screen: '/setmonitordevice' },
  sleepAid: { content: 'device_sleepaid_several', warning: undefined, screen: '/setsleepaiddevice' },
}

/** Leads home with a device that has just become the user's. */
async function beginWith(device: BoundDevice) {
  const { deviceType } = device
  const rival = rivalOf(device)
  if (!rival) return replace(getDeviceConfig(deviceType).clipOn ? '/pinorMonitorGuide' : '/index', { deviceType })
  const { content, warning, screen } = takeover[rival]
  const wanted = await ask({ content, confirm: 'device_change_yes', cancel: 'device_change_no', stacked: true })
  const isSure =
    wanted === 'confirm' &&
    (!warning || (await ask({ content: warning, confirm: 'go_on', cancel: 'give_up' })) === 'confirm')
  if (!isSure) return replace('/index')
  replace(hasScreen('/interconnect') ? '/interconnect' : screen, { deviceType, next: '/index' })
}

/** A new device is the user's. They begin with it, or add another one. */
export async function celebrate(device: BoundDevice, addMore: () => unknown) {
  const answer = await ask({
    title: 'add_device_success',
    content: 'bind_success_msg',
    confirm: 'start_taste',
    cancel: 'add_more_device',
    stacked: true,
  })
  if (answer === 'confirm') beginWith(device)
  else addMore()
}

/** Says why a device may be out of reach. Answers whether the user wants to try again now, where that may help. */
export async function explainConnection(kind: DeviceKindCode): Promise<boolean> {
  const { canRetry, bodyTextLeft, ...texts } = getDeviceConfig(kind).connectFailed ?? { title: 'device_connect_fail' }
  const buttons = canRetry ? { confirm: 'connect_now', cancel: 'try_later' } : { cancel: 'see_help', stacked: true }
  const answer = await ask({ ...texts, ...buttons, values: { value: getProductName(kind) }, textLeft: bodyTextLeft })
  if (!canRetry && answer === 'cancel') goDeviceConnectFailed(kind)
  return Boolean(canRetry) && answer === 'confirm'
}

/** Offers the free side of a bed to whoever sleeps there. */
export async function inviteSleeper(bed: BoundDevice, leftRight: number) {
  const answer = await ask({
    content: 'Bind_Other_Side',
    confirm: 'Bind_Other_Side_Now',
    cancel: 'give_up',
    stacked: true,
  })
  if (answer === 'confirm') go('/signup', { device: { ...bed, leftRight } })
}

/** The night is not with the server yet. Answers whether to try once more. */
export async function offerSyncAgain(): Promise<boolean> {
  const answer = await ask({
    title: 'sync_report_failed',
    content: 'syn_data_fail',
    confirm: 'sync_out',
    cancel: 'retry',
    advised: 'cancel',
  })
  return answer === 'cancel'
}
