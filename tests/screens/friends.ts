/*
 * Scripted visits show the friends pages: the list, the search, requests and a friend's details.
 * The walk goes from a search to a sent request and on to an existing friend, each step starting
 * where the last one ended. The entries under `screens` first prepare the friendships on the
 * simulated server and then open the pages, so that the app loads the prepared state.
 */
import type { Visit } from '../../scripts/look/visit'
import { back, field, says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function openFriends(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.getByText('Friends').tap()
  await says(phone, 'Mine Friends')
}

/** Difficult names: long ones, an endless one, an e-mail address, one with HTML and an empty one. */
const names = [
  'WWWWWWWWWWWWWWWW',
  'Moonlight'.repeat(300),
  'dreamer@example.com',
  '<b>Bold</b>',
  '',
  'Anna-Maria of the Moonlight',
]

/** Adds many users who send friend requests. */
const meetMany = (phone: PhoneInHand, friendsToo: boolean) =>
  phone.world(
    ({ server }, { names, friendsToo }) => {
      const me = server.accounts.user(1001)
      // Six of the 14 users get the difficult names, and numbers 6 to 13 are called "Friend 6" to
      // "Friend 13".
      for (let number = 0; number < 14; number++) {
        // The fallback must be `??`, since `||` would also replace the empty name at index 4,
        // which is there to be shown.
        const nickname = names[number] ?? `Friend ${number}`
        const user = { nickname, gender: 1 + (number % 2), avatar: '', height: 0, weight: 0 }
        const { userId } = server.accounts.add({ names: [`friend${number}@example.com`], password: 'moonlight1', user })
        // A request has to exist before it can be agreed to. Without `friendsToo` all 14 stay open
        // and fill the list of requests.
        server.friends.ask(userId, me.userId)
        if (friendsToo) server.friends.agree(me.userId, userId)
      }
    },
    { names, friendsToo },
  )

async function searchFor(phone: PhoneInHand, name: string) {
  await field(phone, 'Email').fill(name)
  await field(phone, 'Email').press('Enter')
}

async function openRequests(phone: PhoneInHand) {
  await openFriends(phone)
  await phone.screen.getByText('New Friends').tap()
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      friends: openFriends,
      'friend search': async (phone) => {
        await tap(phone, 'Add New Friend')
        await field(phone, 'Email').focus()
      },
      'no user found': async (phone) => {
        await searchFor(phone, 'nobody@example.com')
        await says(phone, 'There is no account with this name.')
      },
      'a user found': async (phone) => {
        await searchFor(phone, 'ben@example.com')
        await says(phone, 'Nickname')
      },
      'request sent': async (phone) => {
        await tap(phone, 'Add')
        await says(phone, 'Request sent')
      },
      friend: async (phone) => {
        // This leads back to the search by itself.
        await tap(phone, 'confirm')
        // Waits for that return, since going back too early would start from the wrong page.
        await field(phone, 'Email').waitFor()
        await back(phone)
        await phone.screen.getByText('Chloé').tap()
        await tap(phone, 'Personal Information')
        await says(phone, 'Screen Name')
      },
      'end of a friendship': (phone) => tap(phone, 'Delete'),
    },
    screens: {
      'a friend without a nickname': async (phone) => {
        await phone.world(({ server }) => {
          server.accounts.user(1004).user.nickname = ''
        })
        await openFriends(phone)
        await phone.screen.getByText('XXXoe@example.com').tap()
        await tap(phone, 'Personal Information')
        await says(phone, 'Screen Name')
      },
      'many friends': async (phone) => {
        await meetMany(phone, true)
        await openFriends(phone)
      },
      'no friends': async (phone) => {
        await phone.world((world) => world.server.friends.forget(1001))
        await openFriends(phone)
      },
      'many requests': async (phone) => {
        await meetMany(phone, false)
        await openRequests(phone)
        await says(phone, 'Accept')
      },
      'no requests': async (phone) => {
        // Expects an empty list although the entry above adds 14 requests, so it relies on not
        // sharing that entry's world.
        await openRequests(phone)
        await says(phone, 'No new friend requests')
      },
    },
  },
] satisfies Visit[]
