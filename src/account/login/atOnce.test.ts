/*
 * Checks that both forms send their request right after the tap on submit.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { openWorld, pass, signIn } from '../../../tests/world'
import { useBinding } from './useBinding'
import { useNewPassword } from './useNewPassword'

vi.mock('../../ui/navigation')

test.each([
  ['a new password', useNewPassword, { old: 'moonlight1', new: 'sunrise77' }, '/pro/account/pwd/reset'],
  ['an address', () => useBinding(1), { account: 'anna@home.com', code: '1234' }, '/pro/account/user/bind/step2'],
])('%s is sent at the tap', async (_, open, values, path) => {
  const world = openWorld()
  await signIn(world)
  // The forms are composables, so outside a component they need a scope to own their effects.
  effectScope().run(() => {
    const { form, submit } = open()
    Object.assign(form, values)
    submit()
  })
  // The request must have reached the server's path after only 200 milliseconds.
  await pass(200)
  expect(world.faults.messages.has(path)).toBe(true)
})
