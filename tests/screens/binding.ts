import type { Visit } from '../../scripts/look/visit'
import { says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function search(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await tap(phone, 'Add Device')
  await says(phone, 'Searching')
}

const choose = (phone: PhoneInHand, id: string) => phone.screen.getByRole('button', { name: id }).tap()

/** Noah owns nothing yet. */
export default [
  {
    user: 'noah@example.com',
    screens: {
      'search, empty': async (phone) => {
        await phone.world(({ devices }) => {
          for (const device of devices.all) device.carry(false)
        })
        await search(phone)
      },
      'search, nothing found': async (phone) => {
        await phone.world(({ devices }) => {
          for (const device of devices.all) device.carry(false)
        })
        await search(phone)
        await phone.pass(10_000)
        await says(phone, /Scanning timed out/)
      },
      'search, full': async (phone) => {
        await search(phone)
        await phone.pass(1000)
        await says(phone, 'W35TH00000083')
      },
      'pillow or mattress': async (phone) => {
        await search(phone)
        await choose(phone, 'W39T000000060')
        await phone.screen.getByRole('button', { name: 'Pillow', exact: true }).tap()
      },
      'waits for the button': async (phone) => {
        await search(phone)
        await choose(phone, 'W35TH00000083')
        await says(phone, /press the power button/)
      },
      'clip-on guide': async (phone) => {
        await search(phone)
        await choose(phone, 'G736T00000017')
        await tap(phone, 'Start Navigating')
        await says(phone, 'Device Placement')
      },
      'no location': async (phone) => {
        await phone.world((world) => world.phone.change({ location: 0 }))
        await tab(phone, 'Device').tap()
        await tap(phone, 'Add Device')
        await says(phone, 'Location service is not turned on')
      },
    },
  },
] satisfies Visit[]
