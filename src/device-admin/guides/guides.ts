import type { DeviceKindCode } from '../../devices/kinds/codes'
import type { KeyPlace } from '../../devices/kinds/deviceConfig'
import { getDeviceImage } from '../../devices/kinds/display'
import { aromaLight, clockLamp } from '../../devices/kinds/pictures'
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

const lampAlarm: Guide = {
  title: 'use_guide',
  key: [50, 17],
  parts: [
    { heading: 'wakeup_snooze', text: 'wakeup_snooze_detail' },
    { heading: 'sa_guide_title2', text: 'close_alarm_2' },
  ],
}

/** A music key also ends the alarm. */
function alarm(kind: DeviceKindCode): Guide {
  const { musicKey } = getDeviceConfig(kind)
  const guide = { ...lampAlarm, picture: getDeviceImage(kind) || clockLamp }
  return musicKey ? { ...guide, key: musicKey, parts: [{ text: 'turn_off_alarm_content' }] } : guide
}

const aroma: Guide = {
  title: 'sa_work_time',
  picture: aromaLight,
  parts: [{ text: 'sa_work_time_detail1' }, { heading: 'sa_work_time_detail2', text: 'Estimated_time' }],
}

export const guides = { reset, alarm, aroma: () => aroma }
