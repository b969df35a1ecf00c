import { useRoot } from '../devices/store/root'
import { api } from '../platform/server/client'
import type { FriendRecord } from '../platform/server/records'
import { local } from '../platform/storage/local'
import { showSecretName } from './accountName'

const named = (friend: FriendRecord) => ({ ...friend, showName: friend.remarkName || showSecretName(friend.nickname) })

/** Tells whether the list is the server's. */
export async function refreshFriends(): Promise<boolean> {
  const answer = await api.friendList()
  if (answer.ok) useRoot().ADD_FRIEND_LIST(answer.data.friends.map(named))
  return answer.ok
}

/** The red mark at the friends and at the user's own tab. */
export async function refreshFriendRequests() {
  const answer = await api.newFriendRequest()
  if (!answer.ok) return
  useRoot().newFriendRequest = answer.data
  local.set('newFriendRequest', String(answer.data))
}
