import type { Visit } from '../../scripts/look/visit'
import type { ClockLamp } from '../../sim/devices/lamps/clockLamp'
import { row, tap } from '../hand'
import type { PhoneInHand } from '../phone'

const open = (name: string) => (phone: PhoneInHand) => row(phone, name).tap()
const openWifi = open('td650w')
const openNearby = open('td640b')
const openAroma = open('RV2260-7')

export default [
  {
    user: 'anna@example.com',
    screens: {
      'clock lit': openWifi,
      'clock opens albums': async (phone) => {
        await openWifi(phone)
        await tap(phone, 'Sleep-Aid')
        await tap(phone, 'Music List')
      },
      'alarms of a clock': async (phone) => {
        await openWifi(phone)
        await tap(phone, 'Alarm')
      },
      'alarm of a clock': async (phone) => {
        await openWifi(phone)
        await tap(phone, 'Alarm')
        await tap(phone, 'Add Alarm')
      },
      'clock offline': async (phone) => {
        await openWifi(phone)
        await phone.world(({ devices }) => devices.find<ClockLamp>('TD55W00000053').pullPlug())
      },
    },
  },
  {
    user: 'ida@example.com',
    screens: {
      'clock nearby': openNearby,
      'speaker of a clock': async (phone) => {
        await openNearby(phone)
        await row(phone, 'Bluetooth Speaker').tap()
      },
      'PIN of a clock': async (phone) => {
        await openNearby(phone)
        await row(phone, 'Bluetooth Speaker').tap()
        await phone.screen.getByRole('switch', { name: 'Bluetooth Paring Verification' }).tap()
      },
      'aroma lamp': openAroma,
      aroma: async (phone) => {
        await openAroma(phone)
        await tap(phone, 'Sleep-Aid')
      },
      'centre key of an aroma lamp': async (phone) => {
        await openAroma(phone)
        await row(phone, 'Center Button Settings').tap()
      },
    },
  },
] satisfies Visit[]
