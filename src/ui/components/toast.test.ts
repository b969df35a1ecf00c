/*
 * Follows messages through real screens: a new attempt or a change of screen removes an old one,
 * while a fresh one survives the change. The tests share the toast's module state and start on the
 * search page.
 */
import { beforeEach, expect, test } from 'vitest'
import { effectScope } from 'vue'
import { openScreens } from '../../../tests/app'
import { openWorld, pass, signIn } from '../../../tests/world'
import '../../account/friends/FriendDetail.vue'
import '../../account/friends/FriendList.vue'
import '../../account/friends/SearchFriend.vue'
import { useSubmit } from '../forms/useSubmit'
import { go } from '../navigation'
import { toast } from './toast'

/**
 * A message that is fading out is still in the document, so it must not count as shown.
 */
const shown = () => document.querySelector('.qv-toast p:not(.fade-leave-active)')?.textContent

beforeEach(async () => {
  await signIn(openWorld())
  await openScreens()
  await go('/SearchFriend')
  await pass(100)
})

async function search(account: string) {
  const input = document.querySelector('input') as HTMLInputElement
  input.value = account
  input.dispatchEvent(new Event('input'))
  document.querySelector('form')?.dispatchEvent(new Event('submit'))
  await pass(500)
}

test('the message about a failed try doesn’t stay beside the result of the next one', async () => {
  await search('nobody@example.com')
  expect(shown()).toBe('There is no account with this name.')
  await search('noah@example.com')
  expect([document.querySelector('h1')?.textContent, shown()]).toEqual(['Personal Information', undefined])
})

test('the message about a refused form goes as soon as the form is sent again', async () => {
  const form = { lacks: () => undefined, attempt: async () => 'The password is not right.' }
  const submit = effectScope().run(() => useSubmit(form).submit)
  submit?.()
  // This text of 26 characters stays for 2000 + 50 * 26 = 3300 ms. It is therefore still there
  // now, and its own timer can't explain that it is gone 100 ms after the second submit.
  await pass(2000)
  expect(shown()).toBe('The password is not right.')
  submit?.()
  await pass(100)
  expect(shown()).toBeUndefined()
})

// The limit is 1500 ms: at 1900 the message counts as old, at 200 as new. Its own timer would take
// 2550 ms, so only the change of screen removes it.
test.each([
  ['goes with its page', 1900, undefined],
  ['stays if the page closes because of it', 200, 'Successful!'],
])('a message %s', async (_, age, left) => {
  toast('Successful!')
  await pass(age)
  await go('/FriendList')
  await pass(100)
  expect(shown()).toBe(left)
})
