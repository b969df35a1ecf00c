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
