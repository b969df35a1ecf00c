/** What the server client needs to know of the user. The app hands it over at start. */
export interface Session {
  cookie(): { sid?: string; remember?: string }
  userId(): string
  /** The header fields that sign-in requests share. */
  header(): Record<string, string>
}

const nobody: Session = { cookie: () => ({}), userId: () => '', header: () => ({}) }

export const current = { session: nobody }

export function useSession(session: Session) {
  current.session = session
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
