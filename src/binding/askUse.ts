import { h, ref } from 'vue'
import { DEVICE_TYPE_W319T, DEVICE_TYPE_W319T_MATTRESS } from '../devices/kinds/codes'
import { isOwn, type NewDevice } from '../devices/onboarding/newDevice'
import { ask } from '../ui/alerts/ask'
import UseChoice from './UseChoice.vue'

/**
 * The same sensor is sold for pillows and for mattresses, so the user has to choose. Returns `undefined` without a
 * choice.
 */
export async function askUse(newDevice: NewDevice): Promise<NewDevice | undefined> {
  if (newDevice.deviceType !== DEVICE_TYPE_W319T || isOwn(newDevice)) return newDevice
  const deviceType = ref(0)
  const choose = (kind: number) => {
    deviceType.value = kind
  }
  const kinds = [DEVICE_TYPE_W319T_MATTRESS, DEVICE_TYPE_W319T]
  const answer = await ask({
    title: 'select_device',
    content: 'select_device_title',
    extra: () => h(UseChoice, { kinds, chosen: deviceType.value, onChoose: choose }),
    isComplete: () => deviceType.value > 0,
    cancel: 'give_up',
  })
  return answer === 'confirm' ? { ...newDevice, deviceType: deviceType.value } : undefined
}
