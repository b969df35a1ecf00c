import type { Visit } from '../../scripts/look/visit'
import { accept, fillLogIn, says, submit, tap } from '../hand'
import type { PhoneInHand } from '../phone'

const MINUTE = 60_000

async function update(phone: PhoneInHand, breaks = false) {
  await phone.world(({ devices }, breaks) => {
    devices.find('R600000000038').state.firmware.breaks = breaks
  }, breaks)
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone)
  await submit(phone)
  await tap(phone, 'Updating Now')
  await says(phone, 'Updating Smart Mattress Firmware ...')
}

export default [
  {
    screens: {
      updating: (phone) => update(phone),
      restarting: async (phone) => {
        await update(phone)
        await phone.pass(MINUTE)
        await says(phone, 'Rebooting Smart Mattress …')
      },
      updated: async (phone) => {
        await update(phone)
        await phone.pass(MINUTE)
        await phone.pass(MINUTE)
        await says(phone, 'Smart Mattress Firmware Update Complete')
      },
      'update failed': async (phone) => {
        await update(phone, true)
        await phone.pass(MINUTE)
        await says(phone, 'Smart Mattress Firmware Update Failed')
      },
    },
  },
] satisfies Visit[]
