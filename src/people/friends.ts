import { done } from '../platform/result'
import { api, type Reply } from '../platform/server/client'
import type { FriendRecord } from '../platform/server/records'
import { useRoot } from '../store/root'
import { showName } from './accountName'

const named = (friend: FriendRecord): FriendRecord => ({ ...friend, showName: showName(friend) })

/** Returns false if the server didn't answer. The old list then stays. */
export async function refreshFriends(): Promise<boolean> {
  const answer = await api.friendList()
  if (answer.ok) useRoot().friendList = answer.data.friends.map(named)
  return answer.ok
}

export async function refreshFriendRequests() {
  const answer = await api.newFriendRequest()
  if (answer.ok) useRoot().newFriendRequest = answer.data
}

/** Loads the requests of other users. The user then sees them, so the red mark goes. */
export async function loadFriendRequests() {
  const answer = await api.friendRequestList()
  if (!answer.ok) return answer
  useRoot().newFriendRequest = false
  return { ...answer, data: answer.data.map(named) }
}

/**
 * Accepts a friend request. The server refuses to do it twice, so after a failure the list of friends tells whether an
 * earlier try has arrived, of which only the answer was lost.
 */
export async function acceptFriend({ userId }: FriendRecord): Promise<Reply<null>> {
  const answer = await api.agreeFriendRequest({ friendUserId: String(userId) })
  const isFriend = () => useRoot().friendList.some((friend) => friend.userId === userId)
  return !answer.ok && (await refreshFriends()) && isFriend() ? done(null) : answer
}

/** Returns the friend with the new name for lists and reports. */
export async function renameFriend(friend: FriendRecord, remarkName: string) {
  const answer = await api.setFriendRemark({ friendUserId: String(friend.userId), remarkName })
  if (!answer.ok) return answer
  const store = useRoot()
  const renamed = named({ ...friend, remarkName })
  store.friendList = store.friendList.map((other) => (other.userId === friend.userId ? renamed : other))
  return { ...answer, data: renamed }
}

export async function endFriendship({ userId }: FriendRecord) {
  const answer = await api.deleteFriend({ friendUserId: String(userId) })
  const store = useRoot()
  if (answer.ok) store.friendList = store.friendList.filter((friend) => friend.userId !== userId)
  return answer
}
