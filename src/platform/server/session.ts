/** What the server client needs to know of the user. The app hands it over at start. */
export interface Session {
  cookie(): { sid?: string; remember?: string }
  userId(): string
  /** Changes with each log-in and log-out. */
  login(): number
  /** The header fields that sign-in requests share. */
  header(): Record<string, string>
}

const nobody: Session = { cookie: () => ({}), userId: () => '', login: () => 0, header: () => ({}) }

export const current = { session: nobody }

export function useSession(session: Session) {
  current.session = session
}

/** An answer for somebody who has gone never arrives, so what waits for it does nothing to who is there now. */
export async function forThisLogin<T>(question: () => Promise<T>): Promise<T> {
  const asked = current.session.login()
  const answer = await question()
  return current.session.login() === asked ? answer : new Promise<never>(() => {})
}

/** The server wants no blank behind the semicolon. */
export function cookieText({ sid, remember }: { sid?: string; remember?: string }): string {
  if (!sid) return ''
  return remember ? `sid=${sid};remember=${remember}` : `sid=${sid}`
}

const valueIn = (line: string, name: string) => new RegExp(`\\b${name}=([^;]+)`).exec(line)?.[1]

/** The login in the server's own header line. What the line doesn't name stays out. */
export function readCookie(line = ''): { sid?: string; remember?: string } {
  const sid = valueIn(line, 'sid')
  const remember = valueIn(line, 'remember')
  return { ...(sid && { sid }), ...(remember && { remember }) }
}
