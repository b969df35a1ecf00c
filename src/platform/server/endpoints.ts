import { nothing, promised, type Reader } from '../read'

/** One operation of the maker's server: how it is asked, what it takes, and how its answer is read. */
export interface Endpoint<Send, Answer> {
  method: 'get' | 'post'
  path: string
  /** Fields that the server wants and no screen chooses. */
  fixed?: object
  /** Part of a way into an account: it never carries a login, whoever is signed in. */
  open?: true
  /** Carries the login, and for the rest the header record of the ways into an account. */
  sharedHeader?: true
  /** The answer is the same for everybody, so it counts whoever is signed in by then. */
  forAll?: true
  /** The server also wants the login of a partner among the fields. */
  loginInFields?: true
  /** The phone signs the login name that is sent. */
  signed?: true
  /** The country look-up goes to the mainland host, wherever the user lives. */
  mainland?: boolean
  read: Reader<Answer>
  /** Only carries the type. */
  send?: (send: Send) => void
}

type More = Omit<Endpoint<unknown, unknown>, 'method' | 'path' | 'read' | 'send'>

/** A row `reads` data that must come, or `mayRead` data that may rightly be absent. */
const endpoint =
  (method: 'get' | 'post') =>
  <Send = undefined>(path: string, more?: More) => {
    const row: Endpoint<Send, null> = { method, path, read: nothing, ...more }
    const mayRead = <Answer>(read: Reader<Answer>): Endpoint<Send, Answer> => ({ ...row, read })
    return { ...row, reads: <Answer>(read: Reader<Answer>) => mayRead(promised(read)), mayRead }
  }

export const get = endpoint('get')
export const post = endpoint('post')
