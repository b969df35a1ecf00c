/*
 * Binds the free side of a mattress to a partner, first by calling newPartner and bindSide
 * directly, then through the log-in screen as a user would. The direct test checks what reaches
 * the server and the phone. The other lets Ben take the side while Chloe's form is being filled
 * in, and follows both answers to the question that results.
 */
import { expect, it, test } from 'vitest'
import { offer } from '../../sim/server/firmware'
import { openScreens } from '../../tests/app'
import { openWorld, pass, signIn } from '../../tests/world'
import { logIn } from '../people/signIn'
import { storeCountry } from '../platform/server/hosts'
import { beginMoment } from '../platform/time/moment'
import { connectSession } from '../store/session'
import { go } from '../ui/navigation'
import { bindSide, newPartner } from './partner'
import './LogIn.vue'
import './Welcome.vue'

const ANNA = 1001
const BEN = 1002
const CHLOE = 1004

it('the partner’s side of the bed is bound without the settings and firmware data of the phone’s user', async () => {
  const { phone, server } = openWorld()
  connectSession()
  storeCountry('DE')

  // This partner is wanted to the end, so answers pass through unchanged.
  const partner = newPartner((answer) => answer)
  const [mattress] = server.devices.of(ANNA)
  const upgradeInfo = offer(mattress.deviceType, { version: '9.00', text: '' })
  // Both values belong to the phone's user: the snoring setting must arrive as 0, and the firmware
  // data must not be sent.
  const side = { ...mattress, leftRight: 1, snoreFlag: 1, upgradeInfo }
  const bound = logIn('chloe@example.com', 'clairdelune4', partner).then((login) =>
    login.ok ? bindSide(side, partner.as(login.data), beginMoment()) : login,
  )
  await pass(1000)
  expect(await bound).toMatchObject({ ok: true })
  expect(server.devices.onSide(mattress.deviceId, 1)).toMatchObject({ userId: CHLOE, device: { snoreFlag: 0 } })
  // Looks through everything the page has sent to the phone, not just the request that binds.
  expect(JSON.stringify(phone.frames)).not.toContain(upgradeInfo.pKey)
})

async function tap(name: string) {
  const buttons = [...document.querySelectorAll('button')]
  // If no button has this name nothing is clicked, and the expectations after the call fail.
  buttons.find(({ textContent }) => textContent?.trim() === name)?.click()
  await pass(5000)
}

test.each([
  ['Cancel', BEN],
  ['confirm', CHLOE],
])(
  'when somebody gets the free side before the partner has logged in, the user decides: %s',
  async (answer, winner) => {
    const world = openWorld('2024-03-08T21:00:00')
    const { devices } = world.server
    // Ben's side is copied before he gives it up, so the same record serves as the free side here
    // and for his return below.
    const { device: side } = devices.own(BEN, '38000001')
    devices.forget(BEN)
    await signIn(world, ANNA)
    await openScreens()
    await go('/login', { device: side })
    await pass(1000)
    const typed = ['chloe@example.com', 'clairdelune4']
    // The name and the password come first in the form, in the order of the typed texts.
    for (const [place, input] of document.querySelectorAll<HTMLInputElement>('form input').entries()) {
      if (input.type === 'checkbox') input.click()
      else input.value = typed[place]
      input.dispatchEvent(new Event('input'))
    }
    await pass(100)
    // On his own phone.
    devices.bind(BEN, side)
    await tap('Log in')
    const sleeper = () => devices.userOn(side.deviceId, side.leftRight)
    // Ben still has the side at this point, and the dialog names him. Nothing is taken from him
    // before the user answers.
    expect([sleeper(), document.querySelector('[role=dialog]')?.textContent]).toEqual([
      BEN,
      expect.stringContaining('Ben'),
    ])
    await tap(answer)
    // Confirming binds the side again, this time over Ben, so 1002 gives way to 1004. Cancelling
    // leaves it with him.
    expect(sleeper()).toBe(winner)
  },
)
