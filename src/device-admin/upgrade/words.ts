import type { AttemptShown } from '../../devices/attempt'
import { needsPhone } from '../../devices/firmware/upgradeScreen'
import { isAidDevice } from '../../devices/kinds/registry'
import type { TextKey } from '../../i18n'
import { isIOS } from '../../platform/launch'
import type { BoundDevice } from '../../platform/server/deviceRecords'

/** Texts for the user, as keys of the catalogue. */
interface Words {
  title: TextKey
  messages: TextKey[]
  /** The message is a numbered list. */
  isList?: true
}
type Phase = NonNullable<AttemptShown['outcome']> | AttemptShown['stage']
type Phases = Record<Phase, Words>

const updating = (...messages: TextKey[]): Words => ({ title: 'upgrade_now_ing', messages })

const always = {
  restarting: { title: 'tips_reboot_title_', messages: ['tips_reboot_msg_'] },
  succeeded: { title: 'dev_upgrade_success_', messages: [] },
} satisfies Partial<Phases>
const failed = (reason: TextKey): Words => ({ title: 'dev_upgrade_fail_', messages: [reason] })

/** The device downloads the firmware itself. */
const fetched = updating('r600_upgrading', 'no_exit_upgrade')
const fromInternet: Phases = {
  ...always,
  preparing: fetched,
  underWay: fetched,
  failed: failed('vey1_update_fail1'),
}

/** The phone sends the firmware to the device. */
const fromPhone: Phases = {
  ...always,
  preparing: updating('veyw_firmware_download'),
  underWay: updating('tips_upgrade_device_min'),
  failed: { ...failed('err_dev_upgrade_fail_102'), isList: true },
}

/** An Android phone sends it to a lamp. The message doesn't mention the battery, since a lamp has none. */
const pushed: Phases = { ...fromPhone, failed: failed('device_update_fail_detail') }

export function wordsFor(device: BoundDevice): Phases {
  if (!needsPhone(device)) return fromInternet
  return isAidDevice(device.deviceType) && !isIOS ? pushed : fromPhone
}
