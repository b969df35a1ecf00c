/*
 * Checks a switch whose change is confirmed later by a promise, which the test holds open and
 * settles itself.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import QvSwitch from './QvSwitch.vue'

it.each([
  [true, 'true'],
  [false, 'false'],
])('shows the new value at once, and the final one after the device has answered %j', async (holds, stays) => {
  let settle = (_: boolean) => {}
  const apply = () => new Promise<boolean>((resolve) => (settle = resolve))
  const turner = mount(QvSwitch, { props: { modelValue: false, apply } })
  await turner.trigger('click')
  // A tap while the switch is busy must neither turn it back nor lead to a second `change`.
  await turner.trigger('click')
  expect(turner.attributes()).toMatchObject({ 'aria-checked': 'true', 'aria-busy': 'true' })
  settle(holds)
  await flushPromises()
  expect(turner.attributes()).toMatchObject({ 'aria-checked': stays, 'aria-busy': 'false' })
  expect(turner.emitted('change')).toEqual([[holds]])
})
