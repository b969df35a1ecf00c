import { computed } from 'vue'
import { isAccepted, type Outcome } from '../../devices/capabilities/outcome'
import { type Duty, firstPairing, pairingOf } from '../../devices/scene/pairing'
import { t } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'
import { useWhileOpen } from '../../ui/lifetime'
import { useQuery } from '../../ui/navigation'
import { useSettingForm } from '../settings/useSettingForm'
import { plan } from './plan'

/**
 * Edits the settings of one function of a sleep aid. Saving them also switches the function on. `isKnown`: they have
 * loaded. Until then the form has default settings, which must not be shown as the user's own.
 */
export function useDuty(duty: Duty) {
  const device = useRoot().getDevice(useQuery<{ deviceType: string }>().deviceType ?? '') as BoundDevice
  const pairing = pairingOf(device)
  const whileOpen = useWhileOpen()

  async function carryOut(command: Promise<Outcome>) {
    const done = isAccepted(await whileOpen(command))
    if (done) delete plan.turned[duty]
    else toast(t('login_fail'))
    return done
  }

  const setting = {
    get current() {
      return pairing.current
    },
    load: pairing.load,
    /** All settings are saved together, so that needs the others, too. */
    async save(wanted: typeof firstPairing & { deviceId: string }): Promise<Outcome> {
      return pairing.current ? pairing.save({ ...wanted, [duty]: 1 }) : 'failed'
    },
  }
  const isKnown = computed(() => pairing.current !== undefined)
  const { form, saveData } = useSettingForm(setting, { ...firstPairing, deviceId: device.deviceId }, carryOut)
  return { kind: device.deviceType, isKnown, form, saveData }
}
