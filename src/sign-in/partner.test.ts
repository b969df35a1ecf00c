import { expect, it } from 'vitest'
import { offer } from '../../sim/server/firmware'
import { openWorld, pass } from '../../tests/world'
import { logIn } from '../people/signIn'
import { storeCountry } from '../platform/server/hosts'
import { connectSession } from '../store/session'
import { bindSide, newPartner } from './partner'

it('the partner’s side of the bed is bound without the settings and firmware data of the phone’s user', async () => {
  const { phone, server } = openWorld()
  connectSession()
  storeCountry('DE')

  const partner = newPartner((answer) => answer)
  const [mattress] = server.devices.of(1001)
  const upgradeInfo = offer(mattress.deviceType, { version: '9.00', text: '' })
  const side = { ...mattress, leftRight: 1, snoreFlag: 1, upgradeInfo }
  const bound = logIn('chloe@example.com', 'clairdelune4', partner).then((login) =>
    login.ok ? bindSide(side, partner.as(login.data)) : login,
  )
  await pass(1000)
  expect(await bound).toMatchObject({ ok: true })
  expect(server.devices.onSide(mattress.deviceId, 1)).toMatchObject({ userId: 1004, device: { snoreFlag: 0 } })
  expect(JSON.stringify(phone.frames)).not.toContain(upgradeInfo.pKey)
})
