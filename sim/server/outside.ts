import type { Ground } from '../ground'
import type { Control, Thing } from '../things'
import type { Account } from './accounts'
import type { Server } from './server'

const SHARED = 0
const HIDDEN = 1

const button = (name: string, press: () => void): Control => ({ kind: 'button', name, press })

/** What a request or its end has changed between two people. */
function bond({ friends }: Server, they: Account, user: Account): string {
  const { nickname } = user.user
  if (friends.areFriends(they.userId, user.userId)) return `${nickname}'s friend`
  const asks = friends.waiting(user.userId).some(({ from }) => from === they.userId)
  return asks ? `has asked ${nickname} to be a friend` : ''
}

/** Other users with phones of their own, and what they can do that concerns the demo user. */
export function peopleOutside({ clock, letters }: Ground, server: Server): Thing[] {
  const { accounts, friends } = server
  /** The controls of one person. None after the account was deleted. */
  const person = (name: string, about: string, does: (they: Account, user: Account) => Control[]): Thing[] => {
    const [they, user] = [accounts.named(name), accounts.named('anna@example.com')]
    if (!they || !user) return []
    return [
      { name: `${they.user.nickname}, ${about}`, state: () => bond(server, they, user), controls: does(they, user) },
    ]
  }

  function sendNight({ userId }: Account) {
    const friend = friends.record(userId)
    const route = `/report?userId=${userId}&friend=${encodeURIComponent(JSON.stringify(friend))}`
    const text = `${friend.nickname}: look how I slept!`
    letters.push({ to: 'this phone', text, at: clock.now(), opens: { route, params: {} } })
  }

  return [
    ...person('chloe@example.com', 'a friend', (chloe, user) => [
      button('Sends the last night', () => sendNight(chloe)),
      button('Ends the friendship', () => friends.part(chloe.userId, user.userId)),
    ]),
    ...person('ben@example.com', 'who sleeps on the other side', (ben) => [
      {
        kind: 'switch',
        name: 'Shares his nights',
        value: () => server.devices.bedOf(ben.userId)?.dataShareFlag === SHARED,
        set(on) {
          const side = server.devices.bedOf(ben.userId)
          if (side) side.dataShareFlag = on ? SHARED : HIDDEN
        },
      },
    ]),
    ...person('noah@example.com', 'a neighbour', (noah, user) => [
      button('Asks to be a friend', () => server.askFriend(noah, user)),
    ]),
  ]
}
