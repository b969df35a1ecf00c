import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { toast } from './toast'

/** How a device can be reached, as its family knows it. */
interface DeviceLink {
  connected: boolean
  /** The device server sees the device. */
  deviceOnline: boolean
  connect: () => unknown
}

/** Says why a device did not do what it was told, and connects it again where that may help. */
export function showOperationToast({ connected, deviceOnline, connect }: DeviceLink, text = t('actionIs_fail')) {
  if (!useRoot().networkState) return toast(t('login_fail'))
  if (connected) return toast(deviceOnline ? text : t('device_offline'))
  toast(t('device_connect_fail'))
  connect()
}
