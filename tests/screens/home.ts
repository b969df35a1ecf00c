import type { Visit } from '../../scripts/look/visit'
import { accept, fillLogIn, says, submit, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

const BED = 'R600000000038'
const HOUR = 3_600_000

async function lieDown(phone: PhoneInHand) {
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
  await says(phone, 'Heart Rate')
  await phone.pass(10_000)
  await says(phone, 'BPM')
}

/** Another monitor takes the mattress's place on the home page. */
async function sleepAlone(phone: PhoneInHand) {
  await phone.world(({ server, devices }) => {
    const { state } = devices.find('KTV3000000089')
    devices.find(state.deviceName).move('asleep')
    server.scenes.setRole(1001, 'monitor', state)
  })
  await phone.restart()
  await says(phone, 'Heart Rate')
  await phone.pass(10_000)
  await says(phone, 'BPM')
}

async function openDevices(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await says(phone, 'Main Monitoring')
}

export default [
  {
    user: 'anna@example.com',
    screens: {
      'in bed': lieDown,
      'left bed': async (phone) => {
        await phone.world(({ devices }, bed) => devices.find(bed).move('away'), BED)
        await says(phone, 'Left Bed')
      },
      'for one': sleepAlone,
      offline: async (phone) => {
        await lieDown(phone)
        await phone.world(({ devices }, bed) => devices.find(bed).pullPlug(), BED)
        await says(phone, 'Device Offline')
      },
      'no network': async (phone) => {
        await lieDown(phone)
        await phone.world((world) => world.phone.change({ network: 0 }))
        await says(phone, 'No Network Connection')
      },
      'night on its way': async (phone) => {
        await lieDown(phone)
        await phone.fault('r600TcpApi.getDeviceCollectStatus', { silent: true })
        await tap(phone, 'Sync')
        await says(phone, 'Sleep Report is syncing')
      },
      'night too short': async (phone) => {
        await lieDown(phone)
        await tap(phone, 'Sync')
        await says(phone, /Sleep Less Than/)
      },
      'slept for hours': async (phone) => {
        await lieDown(phone)
        await tab(phone, 'Device').tap()
        await phone.pass(4 * HOUR)
        await tab(phone, 'Home').tap()
        await says(phone, 'View Report Now')
      },
      'device tab': openDevices,
      'main monitor': async (phone) => {
        await openDevices(phone)
        await phone.screen.getByRole('button', { name: 'K650TVS-3' }).tap()
      },
      // No screen leads there yet.
      'main sleep aid': async (phone) => {
        await says(phone, 'Daily Report')
        await phone.restart({ route: '/setsleepaiddevice?deviceType=41', params: {} })
        await phone.screen.getByRole('switch').waitFor()
      },
    },
  },
  { user: 'anna@example.com', whole: true, screens: { 'in bed, whole': lieDown } },
  {
    user: 'chloe@example.com',
    screens: {
      'no device': (phone) => says(phone, 'Daily Report'),
      'device tab, empty': (phone) => tab(phone, 'Device').tap(),
    },
  },
  {
    screens: {
      'firmware offered': async (phone) => {
        await accept(phone)
        await submit(phone)
        await fillLogIn(phone)
        await submit(phone)
        await says(phone, 'Updating Now')
      },
    },
  },
] satisfies Visit[]
