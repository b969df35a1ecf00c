/** One operation of the maker's server: how it is asked, what it takes and what it answers. */
export interface Endpoint<Send, Answer> {
  method: 'get' | 'post'
  path: string
  /** Fields that the server wants and no screen chooses. */
  fixed?: object
  /** Part of a way into an account: it never carries a login, whoever is signed in. */
  open?: true
  /** The answer is the same for everybody, so it counts whoever is signed in by then. */
  forAll?: true
  /** The server also wants the login of a partner among the fields. */
  loginInFields?: true
  /** The phone signs the login name that is sent. */
  signed?: true
  /** The country look-up goes to the mainland host, wherever the user lives. */
  mainland?: boolean
  /** Only carries the types. */
  types?: (send: Send) => Answer
}

type More = Pick<Endpoint<unknown, unknown>, 'fixed' | 'open' | 'forAll' | 'loginInFields' | 'signed' | 'mainland'>

export const get = <Send, Answer = unknown>(path: string, more?: More): Endpoint<Send, Answer> => ({
  method: 'get',
  path,
  ...more,
})

export const post = <Send, Answer = unknown>(path: string, more?: More): Endpoint<Send, Answer> => ({
  method: 'post',
  path,
  ...more,
})
