/*
 * Uses the app with keys only, and checks where the focus is after a step as well as what the step
 * did. Both helpers start from the present focus: reach goes forward with Tab until the control
 * has it, and press then sends the key. So a step depends on where the one before has left the
 * focus.
 */
import type { Locator, Page } from '@playwright/test'
import type { WifiLamp } from '../sim/devices/lamps/wifiLamp'
import type { Bed } from '../sim/devices/monitors/bed'
import { says } from './hand'
import { expect, test } from './phone'

/** No finger and no mouse: a person with a keyboard, a switch, or a voice that reads the screen aloud. */

const isFocused = (element: Element) => element === document.activeElement

/** With the Tab key, past whatever lies between. */
async function reach(page: Page, control: Locator) {
  await control.waitFor()
  // Looks before each Tab, so a control that already has the focus needs no key. The limit ends
  // the search when the control can't be reached, as Tab would otherwise go round forever.
  for (let stops = 0; stops < 60; stops++) {
    if (await control.evaluate(isFocused)) return
    await page.keyboard.press('Tab')
  }
  throw new Error(`No way with the Tab key to ${control}`)
}

async function press(page: Page, control: Locator, key = 'Enter', times = 1) {
  await reach(page, control)
  for (let time = 0; time < times; time++) await page.keyboard.press(key)
}

test('on a new phone the terms are accepted by keys alone', async ({ phone, page }) => {
  const accept = phone.screen.getByRole('button', { name: 'Accept', exact: true })
  await press(page, accept)
  await expect(accept).toHaveCount(0)
})

test.describe(() => {
  test.use({ user: 'anna@example.com' })
  test('a wake-up alarm is set, switched and deleted by keys alone', async ({ phone, page }) => {
    const { screen } = phone
    const button = (name: string | RegExp) => screen.getByRole('button', { name })
    const wheel = (name: string) => screen.getByRole('slider', { name, exact: true })
    await press(page, button(/^Bedside Lamp/))
    await press(page, button('Wake Up'))
    await press(page, button('Add Wake Up'))
    await reach(page, wheel('Hour'))
    // The wheel's start is read, not assumed. From 8, two steps up give 10, and End moves the
    // minutes to their last value, 59.
    const hour = Number(await wheel('Hour').inputValue())
    await press(page, wheel('Hour'), 'ArrowUp', 2)
    await press(page, wheel('min'), 'End')
    await press(page, button('Yes'))
    await says(phone, `:59`)
    const alarms = () => phone.world(({ devices }) => devices.find<WifiLamp>('QL46A00000041').state.alarms)
    expect((await alarms()).at(-1)).toMatchObject({ hour: hour + 2, minute: 59 })
    // The focus stays near, so that the next key doesn't start at the top of the page.
    const turner = screen.getByRole('switch', { name: ':59' })
    await press(page, turner)
    await expect(turner).toBeChecked({ checked: false })
    // The switch is busy until the lamp has answered. Only then does it matter whether the focus
    // has survived.
    await expect(turner).toHaveAttribute('aria-busy', 'false')
    await expect(turner).toBeFocused()
    await press(page, button(/:59 Delete/))
    await expect(turner).toHaveCount(0)
    // The focused button vanished together with the alarm, so the focus has to move to a
    // neighbour.
    await expect(button('Add Wake Up')).toBeFocused()
    expect(await alarms()).toEqual([])
  })
})

test.describe(() => {
  test.use({ user: 'anna@example.com' })
  test('in a report the focus stays near after each step', async ({ phone, page }) => {
    const { screen } = phone
    const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true })
    await says(phone, /BPM|Left Bed/)
    await press(page, button('Sync'))
    await says(phone, 'No new report yet')
    await expect(button('Sync')).toBeFocused()
    await press(page, button(/^Daily Report/))
    await press(page, button('Previous Night'))
    // An older night is named by a date that ends with the year.
    await says(phone, /\d{4}$/)
    await press(page, button('Next Night'))
    // After the newest night there is no such button, and the new date is read.
    await expect(screen.getByRole('heading', { name: 'Yesterday' })).toBeFocused()

    await press(page, button('Left (Me)'))
    // Escape on an open choice closes it without choosing, and the focus returns to the button
    // that opened it.
    await press(page, button('Right'), 'Escape')
    await expect(button('Right')).toBeHidden()
    await expect(button('Left (Me)')).toBeFocused()
    // Pressed without reach, so it works only if the focus really is on that button.
    await page.keyboard.press('Enter')
    await press(page, button('Right'))
    await expect(button('Right')).toBeFocused()
    await expect(screen.getByRole('heading', { name: 'Yesterday Right' })).toBeVisible()
  })
})

test.describe(() => {
  test.use({ user: 'omar@example.com' })
  test('a moving bed is stopped by keys alone', async ({ phone, page }) => {
    const { screen } = phone
    const button = (name: string | RegExp) => screen.getByRole('button', { name })
    // Whether a motor is running, and the position of the legs.
    const motors = () =>
      phone.world(({ devices }) => {
        const { motors } = devices.find<Bed>('FJR0000000058')
        return [motors.moving, motors.at('legs')]
      })
    await press(page, button(/Bed/))
    await says(phone, '0°')
    await press(page, button(/^leg ↑/))
    // One press raises the legs to 10, where they stop by themselves.
    await expect.poll(motors).toEqual([false, 10])
    await press(page, button('read'))
    // The bed must be moving before the stop, or the last check would prove nothing. The position
    // changes meanwhile, so any number will do.
    await expect.poll(motors).toEqual([true, expect.any(Number)])
    await press(page, button('停止'))
    await expect.poll(motors).toEqual([false, expect.any(Number)])
  })
})
