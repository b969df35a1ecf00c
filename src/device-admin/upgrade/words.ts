import type { AttemptShown } from '../../devices/attempt'

/** What the user reads: keys of the catalogue. */
interface Words {
  title: string
  messages: string[]
  /** The message is a list, and reads as one. */
  isList?: true
}
type Phase = NonNullable<AttemptShown['outcome']> | AttemptShown['stage']

const updating = (...messages: string[]): Words => ({ title: 'upgrade_now_ing', messages })

const always = {
  restarting: { title: 'tips_reboot_title_', messages: ['tips_reboot_msg_'] },
  succeeded: { title: 'dev_upgrade_success_', messages: [] },
}
const failed = (reason: string): Words => ({ title: 'dev_upgrade_fail_', messages: [reason] })

/** The device fetches the firmware by itself. */
const fetched = updating('r600_upgrading', 'no_exit_upgrade')
export const fromInternet: Record<Phase, Words> = {
  ...always,
  preparing: fetched,
  underWay: fetched,
  failed: failed('vey1_update_fail1'),
}

/** The phone brings it. */
export const fromPhone: Record<Phase, Words> = {
  ...always,
  preparing: updating('veyw_firmware_download'),
  underWay: updating('tips_upgrade_device_min'),
  failed: { ...failed('err_dev_upgrade_fail_102'), isList: true },
}
