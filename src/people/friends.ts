import { done } from '../platform/result'
import { api, type Reply } from '../platform/server/client'
import type { FriendRecord } from '../platform/server/records'
import { useRoot } from '../store/root'
import { showName } from './accountName'

const named = (friend: FriendRecord): FriendRecord => ({ ...friend, showName: showName(friend) })

/** Counts the requests for the list. */
let requests = 0
/** Answers up to this request no longer count: a newer one has come, or the user has changed the list since. */
let lastOutdated = 0

function keep(friends: FriendRecord[], request = requests) {
  lastOutdated = request
  useRoot().friendList = friends
}

/** Returns false if the server didn't answer. The old list then stays. */
export async function refreshFriends(): Promise<boolean> {
  const request = ++requests
  const answer = await api.friendList()
  if (answer.ok && request > lastOutdated) keep(answer.data.friends.map(named), request)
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
  const renamed = named({ ...friend, remarkName })
  keep(useRoot().friendList.map((other) => (other.userId === friend.userId ? renamed : other)))
  return { ...answer, data: renamed }
}

export async function endFriendship({ userId }: FriendRecord) {
  const answer = await api.deleteFriend({ friendUserId: String(userId) })
  if (answer.ok) keep(useRoot().friendList.filter((friend) => friend.userId !== userId))
  return answer
}
