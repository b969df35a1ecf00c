/*
 * Scripted visits show the music pillow's own pages for sleep music, alarms and Bluetooth audio.
 * Each visit first makes this pillow the main monitor, which restarts the app, and then opens one
 * page from the home page. What the pillow should hold or refuse is set before that, since the
 * page reads it when it opens. Steps that take the pillow out of reach come last, because the
 * others need the connection.
 */
import type { Visit } from '../../scripts/look/visit'
import type { MusicPillow } from '../../sim/devices/monitors/musicPillow'
import { declineFirmware, says, tap } from '../hand'
import { expect, type PhoneInHand } from '../phone'
import { sleepOn } from './nearby'

export const MUSIC_PILLOW = 'W67M000000090'

/** Opens one of the pillow's three pages from the home page. */
export async function openPillow(phone: PhoneInHand, page: string) {
  // The order is fixed: the restart in here brings up the firmware offer, and the page can be
  // tapped only after that is declined.
  await sleepOn(phone, MUSIC_PILLOW)
  await declineFirmware(phone)
  await tap(phone, page)
}

const openMusic = (phone: PhoneInHand) => openPillow(phone, 'Sleep-Aid Music')
const openAlarms = (phone: PhoneInHand) => openPillow(phone, 'Alarm')

/** Opens a full list of alarms, to which none can be added. */
async function openFive(phone: PhoneInHand) {
  await phone.world(({ devices }, name) => {
    const alarm = {
      enable: 1,
      minute: 30,
      smartOffset: 15,
      snoozeCount: 3,
      snoozeLength: 5,
      volume: 8,
      brightness: 100,
    }
    const days = [127, 31, 96, 65, 0]
    const pillow = devices.find<MusicPillow>(name)
    // The position in the list gives each alarm its id and its hour: ids 0 to 4 ring at 5:30,
    // 6:30, 7:30, 8:30 and 9:30. The remainder of the id by 2 turns `smartOpen` on for ids 1 and
    // 3, so both kinds are in the list.
    for (const [id, repeat] of days.entries()) {
      const more = { hour: 5 + id, repeat, smartOpen: id % 2, musicId: 31166, timestamp: 0, invalid: 1 }
      pillow.keep({ ...alarm, ...more, id })
    }
  }, MUSIC_PILLOW)
  await openAlarms(phone)
  await says(phone, 'Leave pillow alarm switch')
}

/**
 * Waits for the bar that reports the lost connection, so that the page has noticed before the step
 * ends. It works on any pillow page that has this bar.
 */
const loseIt = async (phone: PhoneInHand) => {
  await phone.world(({ devices }, name) => devices.find(name).carry(false), MUSIC_PILLOW)
  await expect(phone.screen.locator('.link-bar.offline')).toBeVisible()
}

const wakeOnPillow = (phone: PhoneInHand) =>
  phone.screen.getByRole('switch', { name: 'Leave pillow alarm switch' }).tap()

export default [
  {
    user: 'nina@example.com',
    walk: {
      'pillow silent': async (phone) => {
        await openMusic(phone)
        await says(phone, 'Smart Stop')
      },
      'pillow plays': async (phone) => {
        await tap(phone, 'Music')
        await tap(phone, 'Music List')
      },
      'pillow page out of reach': loseIt,
    },
  },
  {
    user: 'nina@example.com',
    walk: {
      'pillow without alarms': async (phone) => {
        await openAlarms(phone)
        await says(phone, 'No Alarm')
      },
      'alarm of pillow': (phone) => tap(phone, 'Add Alarm'),
      'alarm sound of pillow': (phone) => phone.screen.getByRole('button', { name: /Sound/ }).tap(),
    },
  },
  {
    user: 'nina@example.com',
    walk: {
      'pillow full of alarms': openFive,
      'getting up from pillow': async (phone) => {
        await wakeOnPillow(phone)
        await says(phone, 'After leaving the pillow')
      },
      'getting up explained': async (phone) => {
        // The step before turned on the switch that makes this button appear. Its name is matched
        // by a part, since it may hold more text.
        await phone.screen.getByRole('button', { name: /After leaving the pillow/ }).tap()
        await says(phone, 'Special reminder')
      },
      'getting up chosen': async (phone) => {
        await tap(phone, 'Ok')
        await says(phone, /automatically do/)
      },
    },
  },
  {
    user: 'nina@example.com',
    walk: {
      'phone music on pillow': async (phone) => {
        await openPillow(phone, 'Bluetooth audio')
        await says(phone, /^45/)
      },
      'phone music on a pillow out of reach': loseIt,
    },
  },
  {
    user: 'nina@example.com',
    screens: {
      'pillow ends phone music': async (phone) => {
        await openMusic(phone)
        await says(phone, 'Smart Stop')
        // The pillow begins to play the phone's sound while the music page is open. After three
        // seconds the app has had time to learn of it, and a tap on Music then explains what to
        // do.
        await phone.world(({ devices }, name) => devices.find<MusicPillow>(name).playPhone(), MUSIC_PILLOW)
        await phone.pass(3000)
        await tap(phone, 'Music')
        await says(phone, /short press it/)
      },
      'alarms of a pillow out of reach': async (phone) => {
        // The switch is set while the pillow is still connected, and only then is the pillow
        // carried off, so the page keeps the loaded alarms on show.
        await openFive(phone)
        await wakeOnPillow(phone)
        await loseIt(phone)
      },
      'pillow doesn’t tell its alarms': async (phone) => {
        // The refusal must be in place before the page asks for the alarms, which leaves their
        // state unknown.
        await phone.fault('w672mBleApi.getAlarmConfig', { refuse: -1 })
        await openAlarms(phone)
        await says(phone, 'Unknown')
      },
    },
  },
] satisfies Visit[]
