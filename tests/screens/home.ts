/*
 * Scripted visits show the home page and the Device tab in their different states: in bed or not,
 * offline, without a network, with tips, music or a firmware offer. A typical step changes the
 * simulated world, lets time pass and then waits for a text that proves the app has noticed. Steps
 * of a walk keep the state of those before them, such as a sleeper who is still in bed. A changed
 * server answer needs a restart, as the app must ask for it again.
 */
import type { Visit } from '../../scripts/look/visit'
import { MS_PER_HOUR } from '../../sim/units'
import { accept, fillLogIn, says, submit, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

const BED = 'R600000000038'

/**
 * Waits for the heart rate display first and then lets ten seconds pass, so that values have been
 * measured and their unit appears.
 */
async function lieDown(phone: PhoneInHand) {
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
  await says(phone, 'Heart Rate')
  await phone.pass(10_000)
  await says(phone, 'BPM')
}

/** Makes another monitor the main one. */
async function sleepAlone(phone: PhoneInHand) {
  // The other monitor gets a sleeper before it becomes the main one, so the home page has
  // something to measure right after the restart. `lieDown` can't be used here, since it puts the
  // sleeper into `BED`.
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

async function lookAtPartner(phone: PhoneInHand) {
  // The 1 chooses the second side of the bed, which the app shows under Right. The sleeper on the
  // other side stays as the step before left them.
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep', 1), BED)
  await tap(phone, 'Right')
  await phone.pass(10_000)
  await says(phone, 'BPM')
}

/** A white picture, since white text has the lowest contrast on it. */
const tip = {
  imageUrl:
    'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"><rect width="999" height="999" fill="white"/></svg>',
  tips: 'A warm bath an hour before you go to bed helps your body to cool down, and who cools down falls asleep sooner.',
  content: '',
  contentStatus: 1,
}

async function readAdvice(phone: PhoneInHand, data: object[]) {
  // Replaces the list of tips for the next start of the app. An empty list gives the home page
  // without a tip.
  await phone.fault('/pro/flow/configFlowApp/get', { answer: { status: 0, data } })
  await phone.restart()
  await lieDown(phone)
}

async function openDevices(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await says(phone, 'Main Monitoring')
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      'left bed': async (phone) => {
        await phone.world(({ devices }, bed) => devices.find(bed).move('away'), BED)
        await says(phone, 'Left Bed')
      },
      'in bed': lieDown,
      'partner in bed': lookAtPartner,
      'no network': async (phone) => {
        await phone.world((world) => world.phone.change({ network: 0 }))
        await says(phone, 'No Network Connection')
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'night too short': async (phone) => {
        await lieDown(phone)
        // Only some ten seconds have passed in bed, so the sync is answered with the notice that
        // the sleep was too short.
        await tap(phone, 'Sync')
        await says(phone, /Sleep Less Than/)
      },
      'slept for hours': async (phone) => {
        await lieDown(phone)
        // The four hours pass on another tab, and the return to Home then offers the finished
        // report.
        await tab(phone, 'Device').tap()
        await phone.pass(4 * MS_PER_HOUR)
        await tab(phone, 'Home').tap()
        await says(phone, 'View Report Now')
      },
      offline: async (phone) => {
        await phone.world(({ devices }, bed) => devices.find(bed).pullPlug(), BED)
        await says(phone, 'Device Offline')
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'device tab': openDevices,
      'main monitor': (phone) => phone.screen.getByRole('button', { name: /K650TVS.3/ }).tap(),
      // No screen links to it yet.
      'main sleep aid': async (phone) => {
        // Opens the page by its route, with the device type in the query.
        await phone.restart({ route: '/setsleepaiddevice?deviceType=41', params: {} })
        await phone.screen.getByRole('switch').waitFor()
      },
      'long tip': (phone) => readAdvice(phone, [{ type: 4, data: tip }]),
      'no tip': (phone) => readAdvice(phone, []),
      'for one': sleepAlone,
    },
    screens: {
      'lost reports': async (phone) => {
        // The refusal is set before the restart, so that the reports fail to load and the button
        // to try again appears.
        await phone.fault('/pro/data/history/getLastestDayWeekMonth', { refuse: 1 })
        await phone.restart()
        await phone.screen.locator('.try-again').scrollIntoViewIfNeeded()
      },
      'night on its way': async (phone) => {
        await lieDown(phone)
        // Comes after `lieDown`, which needs a working bed, and before the sync, whose question
        // then stays unanswered and keeps the message on the screen.
        await phone.fault('r600TcpApi.getDeviceCollectStatus', { silent: true })
        await tap(phone, 'Sync')
        await says(phone, 'Sleep Report is syncing')
      },
    },
  },
  { user: 'anna@example.com', whole: true, screens: { 'in bed, whole': lieDown } },
  {
    user: 'ben@example.com',
    walk: {
      'music plays': (phone) => tap(phone, 'Sleep-Aid Music'),
      'music on its way': async (phone) => {
        await phone.world((world) => {
          // Removes the stored files, so that the music has to be downloaded. As the download
          // never answers, the page stays in its waiting state.
          world.phone.memory.files[1] = []
        })
        await phone.fault('file/download', { silent: true })
        await phone.restart()
        await tap(phone, 'Sleep-Aid Music')
      },
    },
  },
  {
    user: 'chloe@example.com',
    walk: {
      'no device': (phone) => says(phone, 'Daily Report'),
      'device tab, empty': (phone) => tab(phone, 'Device').tap(),
    },
  },
  {
    screens: {
      'firmware offered': async (phone) => {
        // This visit has no user, so it logs in by itself. It stops at the offer, without starting
        // the update.
        await accept(phone)
        await submit(phone)
        await fillLogIn(phone)
        await submit(phone)
        await says(phone, 'Updating Now')
      },
    },
  },
] satisfies Visit[]
