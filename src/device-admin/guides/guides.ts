import {
  DEVICE_TYPE_TD650W,
  DEVICE_TYPE_VEY_RVB,
  DEVICE_TYPE_W672M,
  type DeviceKindCode,
} from '../../devices/kinds/codes'
import type { KeyPlace } from '../../devices/kinds/deviceConfig'
import { getDeviceImage } from '../../devices/kinds/display'
import { getDeviceConfig } from '../../devices/kinds/registry'
import type { TextKey } from '../../i18n'

/** Instructions for what the user does on the device itself. Texts are keys of the catalogue. */
interface Guide {
  title: TextKey
  picture?: string
  /** The place of the key in the picture. */
  key?: KeyPlace
  parts: { heading?: TextKey; text: TextKey }[]
}

/** Only a title for devices that can't be reset by hand. */
function reset(kind: DeviceKindCode): Guide {
  const { handReset } = getDeviceConfig(kind)
  const title = 'restore_factory_set'
  if (!handReset) return { title, parts: [] }
  return { title, picture: getDeviceImage(kind), key: handReset.key, parts: [{ text: handReset.text }] }
}

const pillowAlarm: Guide = {
  title: 'use_guide',
  picture: getDeviceImage(DEVICE_TYPE_W672M),
  key: getDeviceConfig(DEVICE_TYPE_W672M).musicKey,
  parts: [{ text: 'turn_off_alarm_content' }],
}

const lampAlarm: Guide = {
  title: 'use_guide',
  picture: getDeviceImage(DEVICE_TYPE_TD650W),
  key: [50, 17],
  parts: [
    { heading: 'wakeup_snooze', text: 'wakeup_snooze_detail' },
    { heading: 'sa_guide_title2', text: 'close_alarm_2' },
  ],
}

const aroma: Guide = {
  title: 'sa_work_time',
  picture: getDeviceImage(DEVICE_TYPE_VEY_RVB),
  parts: [{ text: 'sa_work_time_detail1' }, { heading: 'sa_work_time_detail2', text: 'Estimated_time' }],
}

export const guides = {
  reset,
  alarm: (kind: DeviceKindCode) => (kind === DEVICE_TYPE_W672M ? pillowAlarm : lampAlarm),
  aroma: () => aroma,
}
