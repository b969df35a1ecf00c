import { ref, shallowRef } from 'vue'
import { t } from '../../i18n'
import { loadFriendRequests } from '../../people/friends'
import { api } from '../../platform/server/client'
import type { FriendRecord } from '../../platform/server/records'
import { toast } from '../../ui/components/toast'
import { useHere, wait } from '../../ui/lifetime'
import { replace } from '../../ui/navigation'
import { useEntrance } from '../../ui/useEntrance'
import { inFull, useRequest } from '../../ui/useRequest'
import { useWayOut } from '../../ui/useWayOut'

/** Long enough to read that it worked. */
const READING = 1000

/** Who would like to be a friend; nothing until the server has told. Accepting one leads to the friends. */
export function useFriendRequests() {
  const { fromMessage } = useEntrance()
  const { leave, leaveBy } = useWayOut()
  const { request } = useRequest()
  const here = useHere()
  const requests = shallowRef<FriendRecord[]>()
  const accepted = ref(false)

  here(loadFriendRequests()).then((answer) => {
    if (answer.ok) requests.value = answer.data
    else toast(t('login_fail'))
  })

  async function accept({ userId }: FriendRecord) {
    const agreed = await request(api.agreeFriendRequest({ friendUserId: String(userId) }), inFull)
    if (!agreed.ok) return
    accepted.value = true
    toast(t('add_success'))
    await here(wait(READING))
    // Behind a page that the phone opened lies no list of friends.
    if (fromMessage) leaveBy(() => replace('/FriendList', { jumpPush: '1' }))
    else leave()
  }

  return { requests, accepted, accept, leave }
}
