import { setSession } from '../platform/server/session'
import { useRoot } from './root'

/** Gives the server client the login of the signed-in user. */
export function connectSession() {
  const store = useRoot()
  setSession({
    cookie: () => store.cookie,
    userId: () => store.user.userId,
    login: () => store.logins,
    header: () => store.header,
  })
}
