/*
 * Shows failure explanations on a simulated phone and reads what the user sees from the text of
 * the page body. `open` sets the system and the location value first. Only then does a test import
 * the code under test, because the system is read when the modules are evaluated. Each check comes
 * after some passed time, so that the alert or toast can appear.
 */
import { expect, test, vi } from 'vitest'
import { deviceOf } from '../../tests/nearby'
import { openWorld, pass } from '../../tests/world'
import type { Outcome } from '../devices/capabilities/outcome'

const LOCATION = /Location service is not turned on/
const CONNECTION = /Make sure the distance/

/** The app reads the operating system when it starts. */
async function open(system: string, location: number) {
  history.replaceState(null, '', `?system=${system}&systemVersion=14`)
  // Drops the modules cached by the previous case. Otherwise its system would still hold, and an
  // alert that it left unanswered would keep `explaining` true and silence the next one.
  vi.resetModules()
  document.body.innerHTML = ''
  openWorld().phone.change({ location })
  await (await import('../i18n')).loadTexts('en-us')
}

test.each<[system: string, Outcome, location: number, says: RegExp]>([
  ['Android', 'unconfirmed', 3, CONNECTION],
  ['Android', 'unconfirmed', 0, LOCATION],
  ['IOS', 'unconfirmed', 3, CONNECTION],
  // An iPhone needs no location to find a device.
  ['IOS', 'unconfirmed', 0, CONNECTION],
  ['IOS', 'failed', 3, /Device Offline/],
])(
  '%s: the outcome “%s” of a Bluetooth clock is always explained, with location %i',
  async (system, outcome, location, says) => {
    await open(system, location)
    const { explainFailure } = await import('./explainFailure')
    explainFailure(outcome, deviceOf('TD640B'), { state: 'offline', connect: async () => false, end() {} })
    await pass(1000)
    expect(document.body.textContent).toMatch(says)
  },
)

test('IOS: after the question about Bluetooth has closed by itself, the next failure is explained, too', async () => {
  await open('IOS', 3)
  const { explainFailure } = await import('./explainFailure')
  const { useRoot } = await import('../store/root')
  const link = { connect: async () => false, end() {} }
  explainFailure('failed', deviceOf('TD640B'), { ...link, state: 'bluetoothOff' })
  await pass(1000)
  expect(document.body.textContent).toMatch(/Bluetooth/)
  // This closes the question without an answer. The wait for it must end all the same, or `once`
  // would ignore the next failure.
  useRoot().bleEnable = true
  await pass(2000)
  expect(document.body.textContent).not.toMatch(/Bluetooth/)
  explainFailure('unconfirmed', deviceOf('TD640B'), { ...link, state: 'offline' })
  await pass(1000)
  expect(document.body.textContent).toMatch(CONNECTION)
})
