import type { Visit } from '../../scripts/look/visit'
import type { ClockLamp } from '../../sim/devices/lamps/clockLamp'
import { row, says, tap } from '../hand'
import { expect, type PhoneInHand } from '../phone'

const open = (name: string) => async (phone: PhoneInHand) => {
  await row(phone, name).tap()
  const light = phone.screen.getByRole('main').getByRole('button', { name: 'Lighting', exact: true })
  await expect(light).toHaveAttribute('aria-pressed', 'true')
}
const openWifi = open('td650w')
const openNearby = open('td640b')
const openAroma = open('RV2260-7')
const openLight = open('Aroma Lamp RV2260-5')

/** As many as a lamp holds. */
async function fill(phone: PhoneInHand, add: string, most = 5) {
  for (let count = 1; count <= most; count++) {
    await tap(phone, add)
    await tap(phone, 'Yes')
    await expect(phone.screen.getByRole('switch')).toHaveCount(count)
  }
}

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
      'clock dark': async (phone) => {
        await openWifi(phone)
        await phone.screen.getByRole('main').getByRole('button', { name: 'Lighting', exact: true }).tap()
      },
      'dark hours of a clock': async (phone) => {
        await openWifi(phone)
        await row(phone, 'Clock Off').tap()
        await phone.screen.getByRole('switch', { name: 'Clock Off' }).tap()
      },
      // Its display is dark at night.
      'clock with dark hours': async (phone) => {
        await openWifi(phone)
        await row(phone, 'Clock Off').tap()
        await phone.screen.getByRole('switch', { name: 'Clock Off' }).tap()
        await tap(phone, 'Yes')
        await expect(row(phone, 'Clock Off')).toContainText('10:00 p.m.')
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
      'aroma light': openLight,
      'aroma light dark': async (phone) => {
        await openLight(phone)
        // Colours have numbers, also where they have other names.
        await phone.screen.getByRole('button', { name: / 6$/ }).tap()
        await phone.screen.getByRole('main').getByRole('button', { name: 'Lighting', exact: true }).tap()
      },
      'aroma light helps to sleep': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Sleep-Aid')
        await expect(phone.screen.getByRole('button', { name: 'Moderate' })).toHaveAttribute('aria-pressed', 'true')
      },
      'aroma light is lost': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Sleep-Aid')
        await phone.world(({ devices }) => devices.find('RV35000000024').carry(false))
        await says(phone, 'Device Connection Failed')
      },
      'evening with an aroma light is over': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Sleep-Aid')
        await expect(phone.screen.getByRole('button', { name: 'Moderate' })).toHaveAttribute('aria-pressed', 'true')
        await phone.pass(31 * 60_000)
      },
      'aroma light is lost while it shines': async (phone) => {
        await openLight(phone)
        await phone.world(({ devices }) => devices.find('RV35000000024').carry(false))
        await says(phone, 'Device Connection Failed')
      },
      'timers of a lost aroma light': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Aroma Timer')
        await fill(phone, 'Add Aroma Timer', 2)
        await phone.world(({ devices }) => devices.find('RV35000000024').carry(false))
        await says(phone, 'Device Connection Failed')
      },
      'no aroma timer': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Aroma Timer')
        await says(phone, 'Currently No Aroma Timer')
      },
      'five aroma timers': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Aroma Timer')
        await fill(phone, 'Add Aroma Timer')
      },
      'no alarm of an aroma light': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Alarm')
        await says(phone, 'No Alarm')
      },
      'five alarms of an aroma light': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Alarm')
        await fill(phone, 'Add Alarm')
      },
      'alarm of an aroma light': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Alarm')
        await tap(phone, 'Add Alarm')
      },
      'alarm sound of an aroma light': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Alarm')
        await tap(phone, 'Add Alarm')
        await row(phone, 'Sound').tap()
      },
      'timer of an aroma light': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Aroma Timer')
        await tap(phone, 'Add Aroma Timer')
      },
      'key of an aroma light': async (phone) => {
        await openLight(phone)
        await tap(phone, 'Sleep-Aid')
        await row(phone, 'Center Button Settings').tap()
      },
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
      'how long a clock plays': async (phone) => {
        await openNearby(phone)
        await tap(phone, 'Sleep-Aid')
        await row(phone, 'Duration').tap()
      },
      'clock nearby is lost': async (phone) => {
        await openNearby(phone)
        await phone.world(({ devices }) => devices.find('TD9B000000029').carry(false))
        await says(phone, 'Device Connection Failed')
      },
      'aroma lamp': openAroma,
      aroma: async (phone) => {
        await openAroma(phone)
        await tap(phone, 'Sleep-Aid')
        await tap(phone, 'Fast')
      },
      'aroma timer': async (phone) => {
        await says(phone, 'Aroma Lamp')
        await phone.restart({ route: '/rv22607AromaTimingAlarm?deviceType=25&mode=add', params: {} })
      },
      'centre key of an aroma lamp': async (phone) => {
        await openAroma(phone)
        await tap(phone, 'Sleep-Aid')
        await row(phone, 'Center Button Settings').tap()
      },
    },
  },
] satisfies Visit[]
