import { phone } from '../../platform/bridge/phone'
import { local } from '../../platform/storage/local'
import { ask } from './ask'

const KEY = 'agree_license'

const consent = {
  title: 'tips',
  content: 'privacy_agreement_toast',
  textLeft: true,
  confirm: 'agree',
  cancel: 'reject_and_exit',
  urgent: true,
}

/** The next screen asks as well, in case the phone opened it directly. */
let asking = false

/** Nobody comes past this without consent, also where the phone refuses to close the app. */
export async function askConsent() {
  if (asking || local.get(KEY)) return
  asking = true
  while ((await ask(consent)) !== 'confirm') phone.ask('other/exitApp', {})
  asking = false
  local.set(KEY, '1')
  phone.ask('other/agreeLicence', {})
}
