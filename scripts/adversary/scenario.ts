import type { Person } from './person'

type Act = (person: Person) => Promise<unknown>

/** Something that users often do in the app. Whatever fails meanwhile, the next try has to succeed. */
export interface Scenario {
  /** The login name of the phone's user. Without it the phone is new. */
  user?: string
  /** The steps before the scenario, without faults. Without them the scenario begins with the closed app. */
  begin?: Act
  /** The steps during which a message fails. */
  walk: Act
  /** Checks what the user sees after a success. */
  end: Act
  /**
   * The next try, on the screen where the first one has ended. By default the person goes back and repeats all steps.
   */
  again?: Act
  /** Statements that would be false. Each function returns whether the screen shows it. */
  untrue?: Record<string, (person: Person) => Promise<boolean>>
  /** A scenario that needs many of the same messages. Their faults are tested only there. */
  like?: string
  /** Cases that are left out, as "message, fault", each with its reason. */
  except?: Record<string, string>
}
