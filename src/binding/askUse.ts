/*
 * Lets the user pick one of a product's uses in a dialog and returns a copy of the device with the
 * picked kind. A device that has no such uses, or that is the user's own, passes through without a
 * question.
 */
import { h, ref } from 'vue'
import { getDeviceConfig } from '../devices/kinds/registry'
import { isOwn, type NewDevice } from '../devices/onboarding/newDevice'
import { ask } from '../ui/alerts/ask'
import UseChoice from './UseChoice.vue'

/** Asks for the use of a device that is sold for several. Returns `undefined` without a choice. */
export async function askUse(newDevice: NewDevice): Promise<NewDevice | undefined> {
  const { uses } = getDeviceConfig(newDevice.deviceType)
  if (!uses || isOwn(newDevice)) return newDevice
  // 0 means that nothing is chosen yet.
  const deviceType = ref(0)
  const choose = (kind: number) => {
    deviceType.value = kind
  }
  const answer = await ask({
    title: 'select_device',
    content: 'select_device_title',
    extra: () => h(UseChoice, { uses, chosen: deviceType.value, onChoose: choose }),
    isComplete: () => deviceType.value > 0,
    cancel: 'give_up',
  })
  return answer === 'confirm' ? { ...newDevice, deviceType: deviceType.value } : undefined
}
