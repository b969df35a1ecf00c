/*
 * Asks the user to change a phone setting that stands in the way of Bluetooth or location, and
 * then leads to a settings or help page. Both questions pass `ask` a check that it repeats while
 * they wait, so an answer of `solved` needs no further step here. What a tap leads to depends on
 * the platform and, outside iOS, on the obstacle.
 */
import { h } from 'vue'
import { type TextKey, t } from '../../i18n'
import { phone } from '../../platform/bridge/phone'
import { isIOS } from '../../platform/launch'
import { isGone, type Obstacle } from '../../platform/permissions'
import { useRoot } from '../../store/root'
import { goBluetoothHelp, jumpPage } from '../help'
import { ask } from './ask'

export const openBleSetting = () =>
  phone.ask('other/openSystemBleSetting', { path: 'UIApplicationOpenSettingsURLString' })

/** Asks the user to switch Bluetooth on. Android does that itself. */
export async function askForBluetooth() {
  if (!isIOS) return phone.ask('ble/enable')
  // Reads the store at each call, since `ask` repeats the check with a second between two looks.
  const isSolved = async () => useRoot().bleEnable
  const answer = await ask({ content: 'open_ble_text', cancel: 'how_to_turn_on_bluetooth', stacked: true, isSolved })
  // Without a confirm button, `cancel` means the tap on the help button. `hidden` and `solved`
  // open nothing.
  if (answer === 'cancel') goBluetoothHelp()
}

const obstacles = {
  locationOff: { title: 'GPS_off', content: 'GPS_off_txt3' },
  locationRefused: { title: 'GPS_off', content: 'GPS_off_txt' },
  bluetoothRefused: { title: 'ble_permission_off', content: 'GPS_off_txt4' },
} as const

const LocationHelp = () =>
  h(
    'button',
    {
      class: 'qv-button is-text',
      type: 'button',
      onClick: () => jumpPage({ key: isIOS ? 'position_ios' : 'position_and' }),
    },
    t('how_to_turn_on_location'),
  )

/**
 * Explains which setting of the phone prevents a search, and offers to open that setting. Closes when the user has
 * changed it without that.
 */
export async function explainObstacle(obstacle: Obstacle, content: TextKey = obstacles[obstacle].content) {
  const extra = obstacle === 'bluetoothRefused' ? undefined : LocationHelp
  const { title } = obstacles[obstacle]
  const isSolved = () => isGone(obstacle)
  const answer = await ask({ title, content, extra, confirm: 'notify_turn_on', cancel: 'no', isSolved })
  if (answer !== 'confirm') return answer
  // On iOS all three obstacles lead to the same page. Elsewhere only `locationOff` goes to the
  // location setting.
  if (isIOS) openBleSetting()
  else if (obstacle !== 'locationOff') phone.ask('other/appDetail')
  else phone.ask('other/locationSetting', { path: 'UIApplicationOpenlocationSettingURLString' })
  return answer
}
