import { ref } from 'vue'
import { t } from '../../i18n'
import { acceptFriend, loadFriendRequests } from '../../people/friends'
import type { FriendRecord } from '../../platform/server/records'
import { toast } from '../../ui/components/toast'
import { useWhileOpen, wait } from '../../ui/lifetime'
import { replace } from '../../ui/navigation'
import { useLeave } from '../../ui/useLeave'
import { useLoading } from '../../ui/useLoading'
import { useLoginFromAddress } from '../../ui/useLoginFromAddress'
import { anyMessage, useRequest } from '../../ui/useRequest'

/** Time to read the success message, in milliseconds. */
const READING_TIME = 1000

/** The open friend requests, `undefined` until they are loaded. After accepting one the list of friends opens. */
export function useFriendRequests() {
  const { fromMessage } = useLoginFromAddress()
  const { leave, leaveBy } = useLeave()
  const { request } = useRequest()
  const whileOpen = useWhileOpen()
  const accepted = ref(false)

  async function ask() {
    const answer = await loadFriendRequests()
    return answer.ok && answer.data
  }
  const { data: requests, load } = useLoading(ask, { explain: () => toast(t('login_fail')) })

  async function accept(person: FriendRecord) {
    const agreed = await request(acceptFriend(person), anyMessage)
    // The request may have been withdrawn.
    if (!agreed.ok && agreed.isDecision) load()
    if (!agreed.ok) return
    accepted.value = true
    toast(t('add_success'))
    await whileOpen(wait(READING_TIME))
    // If the phone has opened this page, there is no list of friends to go back to.
    if (fromMessage) leaveBy(() => replace('/FriendList', { jumpPush: '1' }))
    else leave()
  }

  return { requests, accepted, accept, leave }
}
