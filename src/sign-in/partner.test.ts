import { expect, it } from 'vitest'
import { openWorld, pass } from '../../tests/world'
import { useRoot } from '../devices/store/root'
import { connectSession } from '../devices/store/session'
import { bindSide, newPartner } from './partner'
import { logIn } from './signIn'

it("the phone user's answers about snoring end with the partner's side of the bed", async () => {
  const { server } = openWorld()
  connectSession()
  useRoot().UPDATE_COUNTRYCODE({ countryCode: 'DE' })
  useRoot().showSetSnore = true

  const partner = newPartner((answer) => answer)
  const [mattress] = server.devices.of(1001)
  const side = { ...mattress, leftRight: 1, snoreFlag: 1 }
  const bound = logIn('chloe@example.com', 'clairdelune4', partner).then((login) =>
    login.ok ? bindSide(side, partner.as(login.data)) : login,
  )
  await pass(1000)
  expect(await bound).toMatchObject({ ok: true })
  expect(server.devices.onSide(mattress.deviceId, 1)).toMatchObject({ userId: 1004, device: { snoreFlag: 0 } })
  expect(useRoot().showSetSnore).toBe(false)
})
