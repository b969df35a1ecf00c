/*
 * Brings a motor bed into the states worth looking at: flat, raised, moving, locked and out of
 * reach. Taps go through the app, while `move` drives the simulated motors directly, as a remote
 * control would. The walk keeps one bed open throughout, whereas each entry under `screens` opens
 * it anew.
 */
import type { Visit } from '../../scripts/look/visit'
import type { Bed } from '../../sim/devices/monitors/bed'
import { row, says, tap } from '../hand'
import type { PhoneInHand } from '../phone'

const BED = 'FJR0000000058'

async function open(phone: PhoneInHand) {
  await row(phone, 'Bed').tap()
  await says(phone, '0°')
}

/** Moves the bed with its remote control, in tenths of a degree. */
const move = (phone: PhoneInHand, back: number, legs: number) =>
  phone.world(
    ({ devices }, { name, back, legs }) => {
      const { motors } = devices.find<Bed>(name)
      motors.move('back', back)
      motors.move('legs', legs)
    },
    { name: BED, back, legs },
  )

export default [
  {
    user: 'omar@example.com',
    walk: {
      'bed, flat': open,
      'bed, raised': async (phone) => {
        // 450 tenths are 45° for the back, 150 are 15° for the legs. The motors need time, so 30
        // seconds pass before the angle is read.
        await move(phone, 450, 150)
        await phone.pass(30_000)
        await says(phone, '45°')
      },
      'what a bed will do': async (phone) => {
        await tap(phone, '伸展')
        await says(phone, /^已启动/)
      },
      'bed, moving': async (phone) => {
        await tap(phone, 'confirm')
        // Four seconds are enough to start the movement but not to finish it.
        await phone.pass(4000)
        // Without reports of the motors the bed doesn't move in the picture.
        await phone.fault('fjr350BleApi.registerWorkMode', { silent: true })
      },
      'bed answers snoring': (phone) => tap(phone, 'Smart Snoring'),
      'how readily a bed answers snoring': (phone) => row(phone, 'Snoring Intervention Sensitivity').tap(),
    },
    screens: {
      'bed, locked': async (phone) => {
        await open(phone)
        await phone.world(({ devices }, name) => devices.find<Bed>(name).motors.lock(true), BED)
        await tap(phone, 'read')
        await says(phone, 'Failed')
      },
      'bed without Bluetooth': async (phone) => {
        await open(phone)
        await phone.world((world) => world.phone.change({ bluetooth: false }))
        await says(phone, 'Bluetooth Off')
      },
      'bed away': async (phone) => {
        await phone.world(({ devices }, name) => devices.find(name).carry(false), BED)
        await row(phone, 'Bed').tap()
        // `open` can't be used for a bed out of reach, as it waits for an angle.
        await says(phone, 'Angle adjustment')
        await phone.pass(60_000)
      },
    },
  },
] satisfies Visit[]
