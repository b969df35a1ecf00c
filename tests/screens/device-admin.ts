import type { Visit } from '../../scripts/look/visit'
import { accept, fillLogIn, row, says, submit, tab, tap } from '../hand'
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

async function open(phone: PhoneInHand, device: string | RegExp) {
  await tab(phone, 'Device').tap()
  await phone.screen.getByRole('button', { name: device }).tap()
  await says(phone, 'Device ID')
}

export default [
  {
    user: 'anna@example.com',
    screens: {
      'a mattress': (phone) => open(phone, 'Smart Mattress'),
      'its firmware': async (phone) => {
        await open(phone, 'Smart Mattress')
        await row(phone, 'Firmware').tap()
        await says(phone, 'Better sleep stages.')
      },
      'given away': async (phone) => {
        await open(phone, 'Smart Mattress')
        await tap(phone, 'Delete Device')
        await says(phone, /after deleting/)
      },
    },
  },
  {
    user: 'nina@example.com',
    screens: {
      'a clip-on monitor': async (phone) => {
        await open(phone, /Clip.on/)
        await says(phone, 'High')
      },
    },
  },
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
