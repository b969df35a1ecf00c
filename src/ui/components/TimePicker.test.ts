/*
 * Checks how times are turned into wheel positions and back, and when a turning wheel hands over
 * its value. The texts are loaded once, before all tests.
 */
import { mount } from '@vue/test-utils'
import { Picker } from 'vant/es/picker'
import { beforeAll, expect, it } from 'vitest'
import { nextTick } from 'vue'
import { loadTexts } from '../../i18n'
import type { TimeOfDay } from '../../platform/time/dateFormat'
import TimePicker from './TimePicker.vue'

beforeAll(() => loadTexts('en-us'))

// On a 12-hour clock the third wheel is 0 before noon and 1 from noon on, and hour 0 is shown as
// 12. Minutes above 59 carry over: 7:75 becomes 8:15.
it.each([
  [{ hour: 0, minute: 15 }, 12, [12, 15, 0]],
  [{ hour: 12, minute: 30 }, 12, [12, 30, 1]],
  [{ hour: 12, minute: 30 }, 24, [12, 30]],
  [{ hour: 0, minute: 5 }, 24, [0, 5]],
  [{ hour: 7, minute: 75 }, 24, [8, 15]],
] as const)('%j is shown on the wheels of a %i-hour clock as %j', (modelValue, mode, wheels) => {
  const picker = mount(TimePicker, { props: { modelValue, mode } }).getComponent(Picker)
  expect(picker.props('modelValue')).toEqual(wheels)
})

// The way back: 12:05 with 0 is hour 0, and 7:00 with 1 is 7 + 12 = 19.
it.each([
  [12, [12, 5, 0], { hour: 0, minute: 5 }],
  [12, [7, 0, 1], { hour: 19, minute: 0 }],
  [24, [0, 5], { hour: 0, minute: 5 }],
] as const)('wheels of a %i-hour clock at %j are read as %j', (mode, wheels, time) => {
  const picker = mount(TimePicker, { props: { modelValue: { hour: 10, minute: 10 }, mode } })
  picker.getComponent(Picker).vm.$emit('update:modelValue', wheels)
  expect(picker.emitted('update:modelValue')).toContainEqual([time])
})

it('a touch outside the wheel applies its value, also while it is still turning', async () => {
  const picker = mount(TimePicker, { props: { modelValue: { hour: 22, minute: 0 } }, attachTo: document.body })
  const wheel = picker.get('.van-picker-column')
  // Drags the first wheel down by 60 pixels, towards smaller hours.
  for (const [type, clientY] of Object.entries({ touchstart: 0, touchmove: 60, touchend: 60 }))
    await wheel.trigger(type, { touches: [{ clientX: 0, clientY }] })
  // Letting go isn't enough to apply the value. That happens with the touch on the body below.
  expect(picker.emitted('update:modelValue')).toBeUndefined()
  document.body.dispatchEvent(new PointerEvent('pointerdown'))
  await nextTick()
  const [[time]] = picker.emitted('update:modelValue') as [[TimeOfDay]]
  // Only the direction is checked, not how far the wheel has turned from 22.
  expect(time.hour).toBeLessThan(22)
  picker.unmount()
})
