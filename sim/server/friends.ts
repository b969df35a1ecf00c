/*
 * Keeps who is friends with whom and who has asked whom. A request is stored by `ask`, listed by
 * `waiting` and turned into a friendship by `agree`. Only ids and remarks are stored; names and
 * pictures are looked up in the accounts for each answer.
 */
import { Refused } from '../faults'
import type { Ground } from '../ground'
import { remember } from '../memory'
import { type Accounts, userRecord } from './accounts'

/** Friendships and friend requests. */
export class Friends {
  private readonly memory

  constructor(
    { memory }: Ground,
    private readonly accounts: Accounts,
  ) {
    this.memory = remember(memory, 'friends', () => ({
      /** Two entries for each friendship, one for each side. */
      links: [] as { userId: number; friendId: number; remarkName: string }[],
      requests: [] as { from: number; to: number; seen: boolean }[],
    }))
  }

  of = (userId: number) =>
    this.memory.links
      .filter((link) => link.userId === userId)
      .map(({ friendId, remarkName }) => this.record(friendId, remarkName))

  areFriends = (userId: number, friendId: number) =>
    this.memory.links.some((link) => link.userId === userId && link.friendId === friendId)

  record(userId: number, remarkName = '') {
    const { nickname, avatar, gender, email, mobile } = userRecord(this.accounts.user(userId))
    return { userId, nickname, remarkName, avatar, gender, email, mobile }
  }

  waiting = (to: number) => this.memory.requests.filter((request) => request.to === to)

  ask(from: number, to: number) {
    // Asking oneself, a friend, or the same user twice does nothing and is no error. So one user
    // has at most one waiting request to another.
    if (from === to || this.areFriends(from, to) || this.waiting(to).some((request) => request.from === from)) return
    this.memory.requests.push({ from, to, seen: false })
  }

  agree(userId: number, friendId: number) {
    const request = this.waiting(userId).find(({ from }) => from === friendId)
    // Only a waiting request to this user can be agreed to, so nobody becomes a friend without
    // having asked.
    if (!request) throw new Refused(1005, 'friendUserId')
    this.memory.requests.splice(this.memory.requests.indexOf(request), 1)
    // One entry for each direction lets each side have its own remark about the other.
    this.memory.links.push({ userId, friendId, remarkName: '' }, { userId: friendId, friendId: userId, remarkName: '' })
  }

  part(one: number, other: number) {
    // Removes both directions: `part(1, 2)` drops 1 to 2 and 2 to 1, but keeps 1 to 3.
    this.memory.links = this.memory.links.filter(
      ({ userId, friendId }) => !(userId === one && friendId === other) && !(userId === other && friendId === one),
    )
  }

  remark(userId: number, friendId: number, remarkName: string) {
    const link = this.memory.links.find((link) => link.userId === userId && link.friendId === friendId)
    // A remark about someone who is no friend is ignored.
    if (link) link.remarkName = remarkName
  }

  /**
   * Clears the user from both ends of links and requests, so that no friend's list still looks up
   * the account.
   */
  forget(gone: number) {
    this.memory.links = this.memory.links.filter(({ userId, friendId }) => userId !== gone && friendId !== gone)
    this.memory.requests = this.memory.requests.filter(({ from, to }) => from !== gone && to !== gone)
  }
}
