/*
 * Follows the offer of a new mattress firmware from the log-in to the installed version. Before
 * each test a user logs in and the offer appears; one test then declines it, and the other accepts
 * it, breaks it off and tries again. Time is moved on by the tests, which makes the stages of an
 * update predictable.
 */
import { MS_PER_MINUTE } from '../sim/units'
import { accept, fillLogIn, submit, tab } from './hand'
import { expect, type PhoneInHand, test } from './phone'

const MATTRESS = 'R600000000038'

const button = ({ screen }: PhoneInHand, name: string) => screen.getByRole('button', { name, exact: true })
const shows = ({ screen }: PhoneInHand, text: string | RegExp) => expect(screen.getByText(text)).toBeVisible()
const offer = ({ screen }: PhoneInHand) => screen.getByRole('heading', { name: 'Smart Mattress Firmware V1.53 Update' })
/**
 * Either text proves that live data arrives, whether or not somebody lies in the bed.
 */
const live = ({ screen }: PhoneInHand) => screen.getByText('Left Bed').or(screen.getByText('BPM'))
const mattress = (phone: PhoneInHand) => phone.screen.getByRole('button', { name: 'Smart Mattress' })

// Both tests begin with the offer open. The first submit leads to the form, the second one sends
// it.
test.beforeEach(async ({ phone }) => {
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone)
  await submit(phone)
  await expect(offer(phone)).toBeVisible()
})

test('a firmware is offered once after the log-in, and not again after the user has ignored it', async ({ phone }) => {
  await shows(phone, 'Better sleep stages.')
  await button(phone, 'Cancel').last().tap()
  await tab(phone, 'Device').tap()
  await tab(phone, 'Home').tap()
  await expect(live(phone)).toBeVisible()
  await expect(offer(phone)).toBeHidden()

  // "Cancel" holds only until the next start, so the offer is back here. "Ignore" must last beyond
  // a restart.
  await phone.restart()
  await button(phone, 'Ignore').tap()
  await phone.restart()
  await expect(live(phone)).toBeVisible()
  await expect(offer(phone)).toBeHidden()
  await tab(phone, 'Device').tap()
  await expect(mattress(phone)).toContainText('Firmware:New')

  // Ignoring concerned V1.53 only, so a server that now answers with 1.54 must cause a new offer.
  const next = { devType: 38, devVer: '1.54' }
  await phone.fault('/pro/version/h5DevcieVersion/get', { answer: { status: 0, data: [next] } })
  await phone.restart()
  await shows(phone, 'Smart Mattress Firmware V1.54 Update')
})

test('an interrupted update is reported as failed, and the next try succeeds', async ({ phone }) => {
  await phone.world(({ devices }, name) => {
    // Has to be set before the update starts, so that it breaks off on its way.
    devices.find(name).state.firmware.breaks = true
  }, MATTRESS)
  await button(phone, 'Updating Now').tap()
  await shows(phone, 'Updating Smart Mattress Firmware ...')
  // Going back doesn't leave a running update; it only brings up the warning.
  await phone.pressBack()
  await shows(phone, 'Upgrading, Please Log out After Stopped!')
  await phone.pass(MS_PER_MINUTE)
  await shows(phone, 'Smart Mattress Firmware Update Failed')

  await phone.world((world) => world.phone.change({ network: 0 }))
  await button(phone, 'Retry').tap()
  await shows(phone, 'No Network Connection')
  await phone.world((world) => world.phone.change({ network: 2 }))
  await button(phone, 'Retry').tap()
  await shows(phone, 'Updating Smart Mattress Firmware ...')
  // The first minute leads to the reboot, and the second one to the end.
  await phone.pass(MS_PER_MINUTE)
  await shows(phone, 'Rebooting Smart Mattress …')
  await phone.pass(MS_PER_MINUTE)
  await shows(phone, 'Smart Mattress Firmware Update Complete')
  await button(phone, 'confirm').tap()
  await expect(live(phone)).toBeVisible()
  await expect(offer(phone)).toBeHidden()
  await tab(phone, 'Device').tap()
  await expect(mattress(phone)).toContainText('Firmware:V1.53')
})
