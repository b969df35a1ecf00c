/*
 * Simulates other users whose actions reach the user of this phone. Each neighbour with an account
 * becomes a `Thing`, whose state tells the bond with the signed-in user and whose controls let the
 * neighbour share nights, ask for a friendship, end it or send a report. The controls act on the
 * server's devices and friends or add a letter to `letters`. Without a signed-in user, or for that
 * user's own entry, the state is empty and there are no controls.
 */
import type { Ground } from '../ground'
import type { Control, Thing } from '../things'
import { type Account, nameOf } from './accounts'
import type { Server } from './server'

const SHARED = 0
const HIDDEN = 1

const NEIGHBOURS = ['noah@example.com', 'chloe@example.com', 'ben@example.com']

const button = (name: string, press: () => void): Control => ({ kind: 'button', name, press })

/** Other users with phones of their own, and what they can do that concerns the user of this phone. */
export function peopleOutside(
  { clock, letters }: Ground,
  server: Server,
  signedIn: () => Account | undefined,
): Thing[] {
  const { accounts, devices, friends } = server

  /** Their side of the bed, if the user has the other one. */
  function sideBeside(they: Account, user: Account) {
    const side = devices.bedOf(they.userId)
    // If neither of them has a bed, both ids are undefined and count as equal, but `side` is then
    // undefined too.
    return side?.device.deviceId === devices.bedOf(user.userId)?.device.deviceId ? side : undefined
  }

  // The first bond that fits wins, so a friend who shares the bed is shown as sleeping beside the
  // user.
  function bond(they: Account, user = signedIn()): string {
    if (!user || user === they) return ''
    const name = nameOf(user)
    if (sideBeside(they, user)) return `sleeps beside ${name}`
    if (friends.areFriends(they.userId, user.userId)) return `${name}'s friend`
    const asks = friends.waiting(user.userId).some(({ from }) => from === they.userId)
    return asks ? `has asked ${name} to be a friend` : ''
  }

  function sendNight({ userId }: Account) {
    const friend = friends.record(userId)
    // The record is encoded because characters such as "&" in a nickname would break the query.
    const route = `/report?userId=${userId}&friend=${encodeURIComponent(JSON.stringify(friend))}`
    const text = `${friend.nickname}: look how I slept!`
    letters.push({ to: 'this phone', text, at: clock.now(), opens: { route, params: {} } })
  }

  function controls(they: Account, user = signedIn()): Control[] {
    if (!user || user === they) return []
    const side = sideBeside(they, user)
    const sharing: Control[] = side
      ? [
          {
            kind: 'switch',
            name: 'Shares the nights',
            value: () => side.dataShareFlag === SHARED,
            set(on) {
              side.dataShareFlag = on ? SHARED : HIDDEN
            },
          },
        ]
      : []
    if (!friends.areFriends(they.userId, user.userId)) {
      return [...sharing, button('Asks to be a friend', () => server.askFriend(they, user))]
    }
    return [
      ...sharing,
      button('Sends the last night', () => sendNight(they)),
      button('Ends the friendship', () => friends.part(they.userId, user.userId)),
    ]
  }

  return NEIGHBOURS.flatMap((name) => {
    const they = accounts.named(name)
    if (!they) return []
    return {
      name: `${they.user.nickname}, another user`,
      state: () => bond(they),
      // As a getter, this builds the controls anew on each access, so they follow log-ins and
      // changed friendships.
      get controls() {
        return controls(they)
      },
    }
  })
}
