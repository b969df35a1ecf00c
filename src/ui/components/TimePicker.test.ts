import { mount } from '@vue/test-utils'
import { Picker } from 'vant/es/picker'
import { beforeAll, expect, it } from 'vitest'
import { nextTick } from 'vue'
import { loadTexts } from '../../i18n'
import TimePicker from './TimePicker.vue'

beforeAll(() => loadTexts('en-us'))

it.each([
  ['00:15', 12, [12, 15, 0]],
  ['12:30', 12, [12, 30, 1]],
  ['12:30 p.m.', 24, [12, 30]],
  ['12:05 a.m.', 24, [0, 5]],
  ['07:75', 24, [8, 15]],
] as const)('%s is shown on the wheels of a %i-hour clock as %j', (modelValue, mode, wheels) => {
  const picker = mount(TimePicker, { props: { modelValue, mode } }).getComponent(Picker)
  expect(picker.props('modelValue')).toEqual(wheels)
})

it.each([
  [12, [12, 5, 0], '12:05 a.m.'],
  [12, [7, 0, 1], '07:00 p.m.'],
  [24, [0, 5], '00:05'],
] as const)('wheels of a %i-hour clock at %j are read as %s', (mode, wheels, text) => {
  const picker = mount(TimePicker, { props: { modelValue: '10:10', mode } })
  picker.getComponent(Picker).vm.$emit('update:modelValue', wheels)
  expect(picker.emitted('update:modelValue')).toContainEqual([text])
})

it('a touch outside the wheel applies its value, also while it is still turning', async () => {
  const picker = mount(TimePicker, { props: { modelValue: '22:00' }, attachTo: document.body })
  const wheel = picker.get('.van-picker-column')
  for (const [type, clientY] of Object.entries({ touchstart: 0, touchmove: 60, touchend: 60 }))
    await wheel.trigger(type, { touches: [{ clientX: 0, clientY }] })
  expect(picker.emitted('update:modelValue')).toBeUndefined()
  document.body.dispatchEvent(new PointerEvent('pointerdown'))
  await nextTick()
  const [[time]] = picker.emitted('update:modelValue') as [[string]]
  expect(Number.parseInt(time, 10)).toBeLessThan(22)
  picker.unmount()
})
