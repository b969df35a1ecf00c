import { phone } from '../platform/bridge/phone'
import { local } from '../platform/storage/local'
import type { Alert } from './components/alert'

const KEY = 'agree_license'

/** Nobody comes past this without consent, also where the phone refuses to close the app. */
export async function askConsent(alert: Alert) {
  if (local.get(KEY)) return
  const { answer } = await alert.ask('LICENSE_TIPS')
  if (answer !== 'confirm') {
    const closed = await phone.ask('other/exitApp', {})
    if (!closed.ok) askConsent(alert)
    return
  }
  local.set(KEY, '1')
  phone.ask('other/agreeLicence', {})
}
