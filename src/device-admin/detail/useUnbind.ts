import { ref } from 'vue'
import { unbindDevice } from '../../devices/bound/unbindDevice'
import { recordsNow } from '../../devices/bound/workingHours'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { t } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { ask } from '../../ui/alerts/ask'
import { goBack } from '../../ui/navigation'
import { useRequest } from '../../ui/useRequest'

/** Unbinds a device after a question, and then leaves its page. */
export function useUnbind(device: BoundDevice | undefined) {
  const asking = ref(false)
  const { request } = useRequest()

  /** A clip-on monitor that is recording may have nights that are not uploaded yet. */
  async function begin() {
    if (!device) return
    if (getDeviceConfig(device.deviceType).clipOn && recordsNow(device.deviceId)) {
      const values = { value: t('Velorenta') }
      const answer = await ask({ content: 'delete_lost_data', values, confirm: 'delete_device', cancel: 'give_up' })
      if (answer !== 'confirm') return
    }
    asking.value = true
  }

  async function confirm() {
    asking.value = false
    if (!device) return
    const gone = await request(unbindDevice(device), ({ serverMessage }) => serverMessage ?? t('actionIs_fail'))
    if (gone.ok) goBack()
  }

  return { asking, begin, confirm }
}
