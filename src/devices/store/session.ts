import { useSession } from '../../platform/server/session'
import { useRoot } from './root'

/** Lets the server client ask in the name of whoever is signed in. */
export function connectSession() {
  const store = useRoot()
  useSession({
    cookie: () => store.cookie,
    userId: () => store.user.userId,
    login: () => store.logins,
    header: () => store.header,
  })
}
