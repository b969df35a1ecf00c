/*
 * Scripted visits show the home page for monitors near the phone: a pillow, a clip-on monitor, a
 * music pillow and a motion bed. They move, charge, unplug or carry off the simulated device and
 * wait until the page tells of it. Steps of a walk share one world, so each has to allow for the
 * battery, the connection and the main monitor that earlier steps left behind. Two helpers are
 * exported: one changes the main monitor, the other fills a pillow with past nights.
 */
import type { Visit } from '../../scripts/look/visit'
import type { Bed } from '../../sim/devices/monitors/bed'
import type { BluetoothMonitor } from '../../sim/devices/monitors/bluetoothMonitor'
import { MS_PER_HOUR } from '../../sim/units'
import { decline, declineFirmware, says } from '../hand'
import type { PhoneInHand } from '../phone'

const PILLOW = 'W35TH00000083'
const CLIP_ON = 'G736T00000017'

const MUSIC_PILLOW = 'W67M000000090'
const BED = 'FJR0000000058'

/**
 * Waits for the empty bed first, which shows that the app is connected before the sleeper lies
 * down.
 */
async function lieInBed(phone: PhoneInHand) {
  await says(phone, 'Left Bed')
  await phone.world(({ devices }, bed) => devices.find(bed).move('asleep'), BED)
  await phone.pass(10_000)
  await says(phone, 'BPM')
}

const charge = (phone: PhoneInHand, percent: number) =>
  phone.world(({ devices }, { name, percent }) => devices.find(name).charge(percent), { name: PILLOW, percent })

/** Makes another monitor the main one. */
export async function sleepOn(phone: PhoneInHand, serial: string) {
  await phone.world(({ server, devices }, serial) => {
    // The account is looked up by this fixed address, so only a visit of the same user sees the
    // change.
    const { userId } = server.accounts.named('nina@example.com') ?? { userId: 0 }
    const { state } = devices.find(serial)
    // Binds the device only if the user doesn't have it yet, so that calling this again doesn't
    // bind it twice.
    const isOwn = server.devices.of(userId).some(({ deviceId }) => deviceId === state.deviceId)
    if (!isOwn) server.devices.bind(userId, { ...state, deviceVersion: state.version })
    server.scenes.setRole(userId, 'monitor', state)
  }, serial)
  // The role was changed on the server, so the app has to start again to load it. Callers must
  // deal with whatever the start brings up, such as a firmware offer.
  await phone.restart()
}

/** Stores copies of the last night as nights of the days before. */
export const storePastNights = (phone: PhoneInHand, nights: number) =>
  phone.world(
    ({ devices }, { name, nights, day }) => {
      const kept = devices.find(name).state.nights
      // The pillow must have kept at least one night, because the copies are made from the last
      // one.
      const last = kept[kept.length - 1]
      // Counts down so that the oldest copy goes in first and the list stays in order of time.
      for (let back = nights; back > 0; back--) {
        const copy = structuredClone(last)
        // Start times are in seconds and a day has 86,400 of them, so with 20 nights the first
        // copy starts 1,728,000 seconds earlier.
        copy.night.summary.startTime -= back * day
        // Inserts before the last element, so the real night stays at the end: from [last] to [20
        // days ago, last], then [20 days ago, 19 days ago, last], and so on.
        kept.splice(-1, 0, copy)
      }
    },
    { name: PILLOW, nights, day: 86_400 },
  )

/** Returns after three weeks without the phone. */
async function comeBack(phone: PhoneInHand) {
  await lieDown(phone)
  await phone.screen.getByRole('navigation').getByRole('button').nth(1).tap()
  // Four hours of sleep and one hour away from the pillow give a finished night, which must exist
  // before it can be copied. With the 20 copies that makes the 21 nights the app speaks of after
  // the restart.
  await phone.pass(4 * MS_PER_HOUR)
  await phone.world(({ devices }, name) => devices.find(name).move('away'), PILLOW)
  await phone.pass(MS_PER_HOUR)
  await storePastNights(phone, 20)
  await phone.restart()
  await says(phone, /21/)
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
    walk: {
      'off the pillow': (phone) => says(phone, 'Off pillow'),
      'on the pillow': lieDown,
      'pillow, battery low': async (phone) => {
        await charge(phone, 15)
        await says(phone, /Low battery/)
      },
      'pillow, charging': async (phone) => {
        // Lifts the battery from the 15 percent of the step before, so that the page shows
        // charging without the low battery.
        await charge(phone, 60)
        await phone.world(({ devices }, name) => devices.find<BluetoothMonitor>(name).plugCharger(true), PILLOW)
      },
      'pillow lost': async (phone) => {
        await phone.world(({ devices }, name) => devices.find(name).carry(false), PILLOW)
        await says(phone, 'Reconnect now')
      },
      'pillow not connected': async (phone) => {
        // Declines the offer to reconnect, which the step before left open.
        await decline(phone)
        await says(phone, 'Is Not Connected')
      },
      'clip-on monitor': async (phone) => {
        await sleepOn(phone, CLIP_ON)
        await says(phone, 'High')
      },
      'hours of a clip-on monitor': async (phone) => {
        await phone.screen.getByRole('button', { name: 'Monitoring Time' }).tap()
        await says(phone, 'Set Monitoring Time')
      },
      'music pillow': async (phone) => {
        await sleepOn(phone, MUSIC_PILLOW)
        // The offer of new firmware comes up after the restart in `sleepOn` and has to go before
        // the page can be read.
        await declineFirmware(phone)
        await says(phone, 'Off pillow')
      },
      'music pillow, not connected': async (phone) => {
        await phone.world(({ devices }, name) => devices.find(name).carry(false), MUSIC_PILLOW)
        await phone.restart()
        await decline(phone)
        await says(phone, 'Is Not Connected')
      },
    },
    screens: {
      'pillow, connecting': async (phone) => {
        // Holds the connection back for eight seconds, long enough to see the app connecting after
        // its restart.
        await phone.fault('w318tBleApi.connectDevice', { late: 8000 })
        await phone.restart()
        await says(phone, /Connecting/)
      },
      'pillow without Bluetooth': async (phone) => {
        await phone.world((world) => {
          world.phone.allowsBluetooth = false
          world.phone.change({ bluetooth: false })
        })
        await says(phone, 'Bluetooth Off')
      },
    },
  },
  {
    user: 'nina@example.com',
    walk: {
      'three weeks of nights': comeBack,
      'three weeks of nights on their way': async (phone) => {
        // Delays the upload by a minute, so that the warning not to leave stays visible. The
        // dialog with the Sync button is still open from the step before.
        await phone.fault('/pro/data/history/uploadAuto', { late: 60_000 })
        await phone.screen.getByRole('dialog').getByRole('button', { name: 'Sync' }).tap()
        await says(phone, /do not exit/)
      },
    },
  },
  {
    user: 'omar@example.com',
    walk: {
      'in the motion bed': lieInBed,
      'motion bed, sensor broken': async (phone) => {
        // Sensor 0 is the left one, as the message below confirms.
        await phone.world(({ devices }, bed) => devices.find<Bed>(bed).plugSensor(0, false), BED)
        await phone.screen.getByRole('dialog').getByRole('button').last().tap()
        await says(phone, 'Left sensor abnormal')
      },
      'motion bed, offline': async (phone) => {
        await phone.world(({ devices }, bed) => devices.find(bed).pullPlug(), BED)
        await says(phone, 'Reconnect')
      },
    },
  },
] satisfies Visit[]
