import { phone } from '../platform/bridge/phone'
import { keepTrying } from '../platform/keepTrying'
import { useRoot } from '../store/root'

/** Milliseconds that the phone may take, and the first pause between two tries. */
const TIME = 10_000

let telling: ReturnType<typeof keepTrying> | undefined

/**
 * Tells the phone whose push messages it gets. Without network the phone refuses that. Until it has accepted, it still
 * shows messages for the former user, which also contain that user's login.
 */
function setAlias(userId: string, sid: string) {
  telling?.stop()
  telling = keepTrying(async () => (await phone.askWithin(TIME, 'push/setAlias', { userId, sid })).ok, { pause: TIME })
  telling.start()
}

export function bindPushMessages() {
  const { user, cookie } = useRoot()
  setAlias(user.userId, cookie.sid ?? '')
}

export const stopPushMessages = () => setAlias('', '')
