import { phone } from '../../platform/bridge/phone'
import { local } from '../../platform/storage/local'
import { ask } from '../../ui/alerts/ask'
import { useWhileOpen } from '../../ui/lifetime'
import { openAppSettings } from '../appSettings'

/** Stored when the user doesn't want to be asked again. */
const KEY = 'notAlertNotification'

/** Tells the user when the phone doesn't allow notifications. */
export async function usePermission() {
  const whileOpen = useWhileOpen()
  const allowed = await whileOpen(phone.ask('push/enable', null))
  if (!allowed.ok || allowed.data.enable || local.get(KEY)) return
  const answer = await ask({ title: 'push_on', content: 'Open_tips', confirm: 'turn_on', cancel: 'give_up' })
  if (answer === 'confirm') openAppSettings()
  if (answer === 'cancel') local.set(KEY, 'true')
}
