import type { Person } from './person'

type Act = (person: Person) => Promise<unknown>

/** A way through the app that people take again and again. Whatever goes wrong on it, the next try has to work. */
export interface Road {
  /** Login name of somebody who has used the phone before. Without it the phone is new. */
  user?: string
  /** From the opened app to where the road begins; nothing goes wrong there. Without it the app is still closed. */
  begin?: Act
  /** What the person does. */
  walk: Act
  /** What stands there when all went well, and stays. */
  end: Act
  /** The next try, from wherever the first one ended. Without it the person goes back and walks the road again. */
  again?: Act
  /** What would be untrue on these screens. Each answers whether it stands there. */
  untrue?: Record<string, (person: Person) => Promise<boolean>>
  /** A road that needs many of the same messages. Those go wrong there, unless this road is asked for by name. */
  like?: string
  /** Cases that aren't walked, "message, fault", each with its reason. */
  except?: Record<string, string>
}
