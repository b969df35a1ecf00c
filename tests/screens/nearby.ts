import type { Visit } from '../../scripts/look/visit'
import type { Bed } from '../../sim/devices/monitors/bed'
import type { Keeper } from '../../sim/devices/monitors/keeper'
import { says } from '../hand'
import type { PhoneInHand } from '../phone'

const PILLOW = 'W35TH00000083'
const CLIP_ON = 'G736T00000017'

const BED = 'FJR0000000058'

async function lieInBed(phone: PhoneInHand) {
  await says(phone, 'Left Bed')
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
  await phone.pass(10_000)
  await says(phone, 'BPM')
}

const charge = (phone: PhoneInHand, percent: number) =>
  phone.world(({ devices }, { name, percent }) => devices.find(name).charge(percent), { name: PILLOW, percent })

/** Another monitor takes the pillow's place on the home page. */
export async function sleepOn(phone: PhoneInHand, serial: string) {
  await phone.world(({ server, devices }, serial) => {
    const nina = server.accounts.named('nina@example.com')
    if (nina) server.scenes.setRole(nina.userId, 'monitor', devices.find(serial).state)
  }, serial)
  await phone.restart()
}

async function lieDown(phone: PhoneInHand) {
  await says(phone, 'Off pillow')
  await phone.world(({ devices }, name) => devices.find(name).move('asleep'), PILLOW)
  await phone.pass(10_000)
  await says(phone, 'BPM')
}

export default [
  {
    user: 'nina@example.com',
    screens: {
      'pillow, connecting': async (phone) => {
        await phone.fault('w318tBleApi.connectDevice', { late: 8000 })
        await phone.restart()
        await says(phone, /Connecting/)
      },
      'off the pillow': (phone) => says(phone, 'Off pillow'),
      'on the pillow': lieDown,
      'pillow, battery low': async (phone) => {
        await lieDown(phone)
        await charge(phone, 15)
        await says(phone, /Low battery/)
      },
      'pillow, charging': async (phone) => {
        await lieDown(phone)
        await phone.world(({ devices }, name) => devices.find<Keeper>(name).plugCharger(true), PILLOW)
      },
      'pillow lost': async (phone) => {
        await lieDown(phone)
        await phone.world(({ devices }, name) => devices.find(name).carry(false), PILLOW)
        await says(phone, 'Reconnect now')
      },
      'pillow not connected': async (phone) => {
        await lieDown(phone)
        await phone.world(({ devices }, name) => devices.find(name).carry(false), PILLOW)
        await phone.screen.getByRole('dialog').getByText('Cancel').tap()
        await says(phone, 'Is Not Connected')
      },
      'clip-on monitor': async (phone) => {
        await sleepOn(phone, CLIP_ON)
        await says(phone, 'High')
      },
      'hours of a clip-on monitor': async (phone) => {
        await sleepOn(phone, CLIP_ON)
        await phone.screen.getByRole('button', { name: 'Monitoring Time' }).tap()
        await says(phone, 'Set Monitoring Time')
      },
    },
  },
  {
    user: 'omar@example.com',
    screens: {
      'in the motion bed': lieInBed,
      'motion bed, sensor broken': async (phone) => {
        await lieInBed(phone)
        await phone.world(({ devices }, bed) => devices.find<Bed>(bed).plugSensor(0, false), BED)
        await phone.screen.getByRole('dialog').getByRole('button').last().tap()
        await says(phone, 'Left sensor abnormal')
      },
      'motion bed, offline': async (phone) => {
        await lieInBed(phone)
        await phone.world(({ devices }, bed) => devices.find(bed).pullPlug(), BED)
        await says(phone, 'Reconnect')
      },
    },
  },
] satisfies Visit[]
