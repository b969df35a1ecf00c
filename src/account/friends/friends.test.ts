import { expect, test } from 'vitest'
import type { Fault } from '../../../sim/faults'
import { openScreens } from '../../../tests/app'
import { openWorld, pass, signIn } from '../../../tests/world'
import { go } from '../../ui/navigation'
import './FriendRequest.vue'

const ANNA = 1001
const NOAH = 1005
const AGREE = '/pro/account/friend/agree'

test.each<[string, Fault, string]>([
  ['the answer was lost', { lost: true }, 'Successful!'],
  ['the server refuses it', { refuse: 1005 }, 'Something is missing or wrong.'],
])('when a friend was accepted and %s, the user reads what holds', async (_, fault, message) => {
  const world = openWorld()
  await signIn(world)
  world.server.friends.ask(NOAH, ANNA)
  await openScreens()
  await go('/FriendRequest')
  await pass(1000)
  world.faults.set(AGREE, fault, 1)
  document.querySelector<HTMLElement>('[aria-label="Accept Noah"]')?.click()
  await pass(500)
  while (document.querySelector('.loading')) await pass(500)
  expect(document.body.textContent).toContain(message)
})
