import { noData, type Reader, required } from '../read'

/** One operation of the maker's server: its path, its parameters, and the reader of its answer. */
export interface Endpoint<Send, Answer> {
  method: 'get' | 'post'
  path: string
  /** Parameters that are the same in every request. */
  fixed?: object
  /** A request of the sign-in: it never carries a login, even if a user is signed in. */
  isSignIn?: true
  /** Has the same headers as the requests of the sign-in, but carries a login. */
  signInHeaders?: true
  /** The answer is the same for all users, so a log-out doesn't drop it. */
  forAll?: true
  /** The login of a partner is also sent among the parameters. */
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

/** `reads` is for data that must be there, `mayRead` for data that may be missing. */
const endpoint =
  (method: 'get' | 'post') =>
  <Send = undefined>(path: string, more?: More) => {
    const row: Endpoint<Send, null> = { method, path, read: noData, ...more }
    const mayRead = <Answer>(read: Reader<Answer>): Endpoint<Send, Answer> => ({ ...row, read })
    return { ...row, reads: <Answer>(read: Reader<Answer>) => mayRead(required(read)), mayRead }
  }

/**
 * Marks a request that can't be undone: it is only sent in the moment of its tap. A phone that was locked after the tap
 * must not send it hours later.
 */
export const final = <Row extends object>(row: Row) => ({ ...row, isFinal: true as const })

export const get = endpoint('get')
export const post = endpoint('post')
