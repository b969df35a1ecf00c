/*
 * Drives the range with pointer events and fake timers, and checks what it emits, what it passes
 * to `apply` and which value its input shows. The mocked layout makes the arithmetic easy: with
 * `max: 120` the value equals the finger's `clientX`. Values can leave the range as events or
 * through `apply`, whose answer decides whether a value is kept.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import QvRange from './QvRange.vue'

beforeEach(() => {
  vi.useFakeTimers()
  // The rail and the thumb are as wide as the range. A finger at 60 is at the middle of the thumb.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue({ left: 0, width: 120 } as DOMRect)
  // Triggered events belong to no real pointer, so there is nothing to capture. This is an
  // assignment and not a spy, so `restoreAllMocks` doesn't undo it.
  Element.prototype.setPointerCapture = () => {}
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const warmth = [
  { at: 0, r: 255, g: 120, b: 0 },
  { at: 1, r: 255, g: 0, b: 0 },
]
/**
 * Green falls from 120 to 0 along `warmth`, so with `max: 120` a value has the green 120 minus
 * itself: 70 gives 50.
 */
const colour = (g: number) => ({ r: 255, g, b: 0 })

type Range = VueWrapper<InstanceType<typeof QvRange>>
const touch = (range: Range, type: string, clientX: number) =>
  range.get('.thumb').trigger(type, { clientX, isPrimary: true })
const shown = (range: Range) => Number(range.get('input').element.value)

it('sends a lamp the colour under the thumb repeatedly, and the last one when the finger is lifted', async () => {
  const range = mount(QvRange, { props: { modelValue: 0, max: 120, colours: warmth } })
  const move = (type: string, clientX: number) => touch(range, type, clientX)
  await vi.advanceTimersByTimeAsync(300)
  await move('pointerdown', 60)
  for (const x of [70, 80, 90]) await move('pointermove', x)
  await vi.advanceTimersByTimeAsync(300)
  await move('pointermove', 120)
  await move('pointerup', 120)
  await vi.advanceTimersByTimeAsync(1000)
  // The moves to 80 and 90 come too soon after 70. Only the later one is sent once time has
  // passed, so 80 is missing.
  expect(range.emitted('slide')).toEqual([
    [70, colour(50)],
    [90, colour(30)],
    [120, colour(0)],
  ])
  expect(range.emitted('change')).toEqual([[120, colour(0)]])
})

it('sends nothing when a touch ends long after its last move, as in a locked phone', async () => {
  const apply = vi.fn(async () => true)
  const range = mount(QvRange, { props: { modelValue: 10, max: 120, apply, atEnd: true } })
  await touch(range, 'pointerdown', 60)
  await touch(range, 'pointermove', 80)
  // Moves the clock by an hour without running any timer. Timers that are still pending then run
  // late in the next line, as they do when a phone wakes up.
  vi.setSystemTime(Date.now() + 3_600_000)
  await vi.advanceTimersByTimeAsync(1000)
  await touch(range, 'pointercancel', 80)
  expect([apply.mock.calls, range.emitted('change'), shown(range)]).toEqual([[], undefined, 10])
})

it('rounds a tap to a whole step, and sends one change', async () => {
  const range = mount(QvRange, { props: { modelValue: 1, min: 1, max: 21, step: 5 } })
  await range.get('.track').trigger('click', { clientX: 70 })
  // The tap is at 70/120 of the way from 1 to 21, about 12.7. Steps count from `min`, so the
  // choices nearby are 11 and 16, and 11 is closer. Without `colours` the second argument is
  // undefined.
  const once = [[11, undefined]]
  expect(range.emitted()).toMatchObject({ 'update:modelValue': [[11]], slide: once, change: once })
})

it('keeps the thumb under the finger while the value changes from outside', async () => {
  const range = mount(QvRange, { props: { modelValue: 10, max: 120 } })
  await touch(range, 'pointerdown', 60)
  await touch(range, 'pointermove', 80)
  await range.setProps({ modelValue: 20 })
  expect(shown(range)).toBe(80)
  await touch(range, 'pointerup', 80)
  expect(range.emitted('update:modelValue')).toEqual([[80], [80]])
  // After the finger is lifted, values from outside are shown again.
  await range.setProps({ modelValue: 30 })
  expect(shown(range)).toBe(30)
})

it('sends a slow lamp only the latest value, and goes back to the last one that worked', async () => {
  const answers: ((holds: boolean) => void)[] = []
  const apply = vi.fn((_: number) => new Promise<boolean>((resolve) => answers.push(resolve)))
  const range = mount(QvRange, { props: { modelValue: 10, max: 120, apply } })
  // Settles the oldest open command. Advancing by 0 lets the promise callbacks run, so a value
  // that was waiting is sent before the next check.
  const answer = async (holds: boolean) => {
    answers.shift()?.(holds)
    await vi.advanceTimersByTimeAsync(0)
  }
  await vi.advanceTimersByTimeAsync(300)
  await touch(range, 'pointerdown', 60)
  for (const x of [70, 80, 90]) {
    await touch(range, 'pointermove', x)
    await vi.advanceTimersByTimeAsync(300)
  }
  await touch(range, 'pointerup', 90)
  // The first command is unanswered, so 80 and 90 are held back. Its answer releases only 90.
  expect(apply.mock.calls.map(([value]) => value)).toEqual([70])
  await answer(true)
  expect(apply.mock.calls.map(([value]) => value)).toEqual([70, 90])
  expect(shown(range)).toBe(90)
  await answer(false)
  expect(range.emitted('update:modelValue')).toEqual([[70]])
  // The test never passes a new `modelValue`, so the property is still 10. The range itself has to
  // remember that 70 was the last value to succeed.
  expect(shown(range)).toBe(70)
})
