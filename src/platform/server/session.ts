import { passOn } from '../passOn'

/** What the server client needs to know about the user. The app passes it in at the start. */
interface Session {
  cookie(): { sid?: string; remember?: string }
  userId(): string
  /** Changes with each log-in and log-out. */
  login(): number
  /** The headers that the requests of the sign-in share. */
  header(): Record<string, string>
}

const signedOut: Session = { cookie: () => ({}), userId: () => '', login: () => 0, header: () => ({}) }

export const current = { session: signedOut }

export function setSession(session: Session) {
  current.session = session
}

/** Passes on an answer until the user logs out, so that a late one can't affect the next user. */
export function forThisLogin<T>(question: () => Promise<T>): Promise<T> {
  const asked = current.session.login()
  return passOn(question(), () => current.session.login() === asked)
}

/** The server allows no blank after the semicolon. */
export function cookieText({ sid, remember }: { sid?: string; remember?: string }): string {
  if (!sid) return ''
  return remember ? `sid=${sid};remember=${remember}` : `sid=${sid}`
}

const valueIn = (line: string, name: string) => new RegExp(`\\b${name}=([^;]+)`).exec(line)?.[1]

/** Reads the login from the server's `Set-Cookie` header. */
export function readCookie(line = ''): { sid?: string; remember?: string } {
  const sid = valueIn(line, 'sid')
  const remember = valueIn(line, 'remember')
  return { ...(sid && { sid }), ...(remember && { remember }) }
}
