/*
 * Logs in with one `userInfo` call that carries the user's id and language; the result is whether
 * it succeeded.
 */
import { locale } from '../../../i18n'
import { ask } from '../../../platform/kit/kit'
import type { AromaLightApi } from '../../../platform/kit/lampsNearby'
import { useRoot } from '../../store/root'

export async function logIn(api: AromaLightApi) {
  const language = /^zh/.test(locale()) ? 0 : 1
  return (await ask(api, 'userInfo', { userId: Number(useRoot().userAccount.userId), language })).ok
}
