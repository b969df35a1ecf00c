import { phone } from '../../platform/bridge/phone'
import { isIOS } from '../../platform/launch'
import { jumpPage } from '../help'
import { ask } from './ask'

/** Asks the user to switch Bluetooth on. Android does that itself. */
export async function askForBluetooth() {
  if (!isIOS) return phone.ask('ble/enable')
  const answer = await ask({ content: 'open_ble_text', cancel: 'how_to_turn_on_bluetooth', stacked: true })
  if (answer === 'cancel') jumpPage({ key: 'Bluetooth_ios' })
}
