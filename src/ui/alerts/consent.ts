import { t } from '../../i18n'
import { phone } from '../../platform/bridge/phone'
import { local } from '../../platform/storage/local'
import { ask, type Question } from './ask'
import DocumentLinks from './DocumentLinks.vue'

const KEY = 'agree_license'

/** In some languages the text has no links to the documents. */
const hasLinks = () => t('privacy_agreement_toast').includes('class="terms"')

const consent: Question = {
  title: 'tips',
  content: 'privacy_agreement_toast',
  textLeft: true,
  confirm: 'agree',
  cancel: 'reject_and_exit',
  mustAnswer: true,
  urgent: true,
}

/** Prevents a second alert: the next screen also asks, in case the phone has opened it directly. */
let asking = false

/** Asks until the user agrees, also when the phone refuses to close the app. */
export async function askConsent() {
  if (asking || local.get(KEY)) return
  asking = true
  while ((await ask({ ...consent, links: hasLinks() ? undefined : DocumentLinks })) !== 'confirm')
    phone.ask('other/exitApp', {})
  asking = false
  local.set(KEY, '1')
  phone.ask('other/agreeLicence', {})
}
