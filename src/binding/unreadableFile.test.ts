/*
 * Checks that an action which waits for an unreadable code file doesn't move the user to another
 * screen later. The lamps' module fails to load until `file.isReadable` is set, after the user has
 * left both screens.
 */
import { expect, test, vi } from 'vitest'
import { openScreens, router } from '../../tests/app'
import { openWorld, pass } from '../../tests/world'
import { go } from '../ui/navigation'
import './AddVey2.vue'
import './ConfigNetwork.vue'

/**
 * Vitest moves `vi.mock` above the imports, so the state it reads must be hoisted, too.
 */
const file = vi.hoisted(() => ({ isReadable: false }))
vi.mock('../devices/families/wifiLamps/onboarding', (original) => {
  if (!file.isReadable) throw new Error('Failed to fetch')
  return original()
})

/** Lets the app try to read the file. That takes some real time. */
async function tryAgain(milliseconds: number) {
  await pass(milliseconds)
  await vi.dynamicImportSettled()
  await pass(100)
}

async function tapContinue() {
  const buttons = [...document.querySelectorAll('button')]
  buttons.find(({ textContent }) => textContent?.trim() === 'Continue')?.click()
  await tryAgain(0)
}

test('a user who goes back while a file can’t be read stays where they are once it can', async () => {
  openWorld('2024-03-08T21:00:00')
  await openScreens()
  await go('/start')
  for (const screen of ['/addvey2', '/confignetwork']) {
    await go(screen, { deviceType: 40 })
    await pass(1000)
    // Only the form has this field; the guide is continued without it.
    const password = document.querySelector<HTMLInputElement>('input[type=password]')
    if (password) password.value = 'goodnight'
    password?.dispatchEvent(new Event('input'))
    await pass(100)
    await tapContinue()
    expect(router.currentRoute.value.path).toBe(screen)
    router.back()
    await pass(100)
  }
  file.isReadable = true
  // Gives waiting retries time to succeed. None may still navigate away from `/start`.
  for (let times = 0; times < 3; times++) await tryAgain(5000)
  expect(router.currentRoute.value.path).toBe('/start')
})
