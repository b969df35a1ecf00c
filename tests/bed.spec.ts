/*
 * Checks that a moving bed can be stopped by touch in awkward moments: while an alert is closing,
 * on small or turned screens, and with large letters. The tests start a movement through the app,
 * tap the place of a stop key, and then ask the simulated motors, not the screen, whether the bed
 * stands still. These taps go to coordinates, because a locator's tap would wait until the key is
 * ready for it.
 */
import { setLetters } from '../scripts/look/letters'
import type { Bed } from '../sim/devices/monitors/bed'
import { row, says, tap } from './hand'
import { expect, PhoneInHand, test } from './phone'

const BED = 'FJR0000000058'

const upright = [
  { width: 320, height: 568 },
  { width: 375, height: 667 },
  { width: 430, height: 932 },
]
/**
 * Adds each size turned on its side, such as 568 x 320 for 320 x 568. That makes six sizes, and
 * with two positions twelve movements for each size of letters.
 */
const sizes = upright.flatMap(({ width, height }) => [
  { width, height },
  { width: height, height: width },
])
/** The number of stop keys: an alert explains the position that ends by itself, and has its own. */
const positions = { 坐起: 1, 伸展: 2 }

/** Between all positions, so that each needs some seconds to be reached. */
const raise = (phone: PhoneInHand) =>
  phone.world(({ devices }, name) => {
    // The motors count in tenths of a degree: 350 for the back is the 35° that the test waits for
    // later.
    const { motors } = devices.find<Bed>(name)
    motors.move('back', 350)
    motors.move('legs', 100)
  }, BED)

const isMoving = (phone: PhoneInHand) => phone.world(({ devices }, name) => devices.find<Bed>(name).motors.moving, BED)

test.describe(() => {
  test.use({ user: 'omar@example.com' })
  test('the stop key of a bed works while an alert is still closing', async ({ phone, page }) => {
    await row(phone, 'Bed').tap()
    await says(phone, '0°')
    // The key is measured before the alert opens. The later tap uses this place, 50 px to the
    // right and 20 px down from its corner, without waiting for the alert to be gone.
    const { x = 0, y = 0 } = (await phone.screen.locator('.stop-key').boundingBox()) ?? {}
    await tap(phone, '伸展')
    await tap(phone, 'confirm')
    await page.touchscreen.tap(x + 50, y + 20)
    await expect.poll(() => isMoving(phone)).toBe(false)
  })
})

for (const letters of [1, 2])
  test(`the stop key of a bed is in reach during every movement, with letters of size ${letters}`, async ({ page }) => {
    // Without animations a key is in its place as soon as it is visible.
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await setLetters(page, letters)
    const phone = new PhoneInHand(page)
    await phone.open({ user: 'omar@example.com' })
    await raise(phone)
    await phone.pass(30_000)
    await row(phone, 'Bed').tap()
    await says(phone, '35°')
    const stopKeys = phone.screen.locator('.stop-key')

    for (const size of sizes)
      for (const [position, keys] of Object.entries(positions)) {
        await page.setViewportSize(size)
        await tap(phone, position)
        // The movement must have begun, or the check after the tap would also pass for a bed that
        // never moved.
        await expect.poll(() => isMoving(phone)).toBe(true)
        await expect(stopKeys).toHaveCount(keys)
        const { x, y, width, height } = (await stopKeys.last().boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
        // With two keys the last one is used, which belongs to the alert. Its centre has to lie on
        // the screen for the tap to reach it.
        await page.touchscreen.tap(x + width / 2, y + height / 2)
        await expect.poll(() => isMoving(phone), `${position} on a screen of ${size.width} px`).toBe(false)
        // Waits until the alert has taken its key away, so that the next round starts with a
        // single one.
        await expect(stopKeys).toHaveCount(1)
      }
  })
