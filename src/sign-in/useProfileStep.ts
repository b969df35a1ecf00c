import type { Login } from '../people/signIn'
import { api, type Caller } from '../platform/server/client'
import type { BoundDevice } from '../platform/server/deviceRecords'
import type { Profile } from '../platform/server/records'
import { useRoot } from '../store/root'
import { useAttempt } from '../ui/forms/useAttempt'
import { useWhileOpen } from '../ui/lifetime'
import { go, replace } from '../ui/navigation'

/** A partner who was just added, with what they have entered. Their requests are sent with their own login. */
export type AddedUser = Caller & Profile

/** A partner and their side of the bed. */
interface Added {
  device: BoundDevice
  addDeviceUser: AddedUser
}

/** Opens the pages of the profile after a sign-up. An account that has one already keeps it. */
export function openProfile({ record }: Login, added?: Added) {
  if (!record.user.birthday) return go('/userinfo', { ...added })
  return added ? go('/welcome', { device: added.device }) : replace('/index')
}

/** The sent fields, with the values that the server has saved. */
const kept = (sent: Profile, saved: Profile): Profile =>
  Object.fromEntries(Object.entries(sent).map(([field, value]) => [field, saved[field as keyof Profile] ?? value]))

/** One page of a new profile, for the phone's user or for a partner who was just added. */
export function useProfileStep(addedUser: AddedUser | undefined, next: (profile: Profile) => unknown) {
  const { run } = useAttempt()
  const whileOpen = useWhileOpen()

  /** Stores the saved values also when the user has left the page meanwhile. */
  async function send(profile: Profile) {
    const answer = await api.startProfile(profile, addedUser && { as: addedUser })
    if (!answer.ok) return answer
    const data = kept(profile, answer.data)
    if (!addedUser) Object.assign(useRoot().user, data)
    return { ...answer, data }
  }

  const save = (profile: Profile) =>
    run(async () => {
      const answer = await whileOpen(send(profile))
      if (!answer.ok) return answer.message
      next(answer.data)
    })

  return { save }
}
