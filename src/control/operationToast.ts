import type { DeviceLink } from '../devices/links/deviceLink'
import { type TextKey, t } from '../i18n'
import { useRoot } from '../store/root'
import { toast } from '../ui/components/toast'

/** Says that the server didn't carry out a request. `noNetwork`: the text if the phone can't reach it. */
export const showServerToast = (noNetwork: TextKey = 'login_fail') =>
  toast(t(useRoot().networkState ? 'actionIs_fail' : noNetwork))

/** Says why a device didn't carry out a command, and connects it again if that may help. */
export function showOperationToast(link: DeviceLink, text = t('actionIs_fail')) {
  const reasons = {
    cutOff: t('login_fail'),
    bluetoothOff: t('ble_off'),
    connected: text,
    connecting: t('device_connect_fail'),
    offline: t(link.lacksServer ? 'device_connect_fail' : 'device_offline'),
  }
  toast(reasons[link.state])
  if (link.state === 'offline') link.connect()
}
