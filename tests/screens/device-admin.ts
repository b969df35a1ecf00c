/*
 * Scripted visits show the pages where devices are looked after: details, firmware updates, reset
 * guides and removal. Helpers open a device's page, start an update or give the user a new device,
 * and the visits combine them. The steps of a walk follow on from each other, while the entries
 * under `screens` find their own way from the start. Faults and changes to the simulated devices
 * are set up before the tap or restart that should meet them, since they only affect what the app
 * does afterwards.
 */
import type { Visit } from '../../scripts/look/visit'
import type { BluetoothMonitor } from '../../sim/devices/monitors/bluetoothMonitor'
import type { Kind } from '../../sim/models'
import { MS_PER_MINUTE } from '../../sim/units'
import { accept, back, decline, declineFirmware, fillLogIn, row, says, submit, tab, tap } from '../hand'
import { expect, type PhoneInHand } from '../phone'

const PILLOW = 'W35TH00000083'

/**
 * Starts at the very first page: it accepts, logs in and takes the update that is offered after
 * that. It therefore suits only a visit without a user, where nobody is logged in yet. With
 * `breaks` the same way leads to an update that fails.
 */
async function update(phone: PhoneInHand, breaks = false) {
  await phone.world(({ devices }, breaks) => {
    // Decided before the log-in, so that the mattress already knows how the update will end when
    // it begins.
    devices.find('R600000000038').state.firmware.breaks = breaks
  }, breaks)
  await accept(phone)
  await submit(phone)
  await fillLogIn(phone)
  await submit(phone)
  await tap(phone, 'Updating Now')
  await says(phone, 'Updating Smart Mattress Firmware ...')
}

/**
 * Waits for the Device ID, which shows that the page is open and its rows can be tapped. A string
 * fits any button whose name contains it; a pattern allows for names that vary.
 */
async function open(phone: PhoneInHand, device: string | RegExp) {
  await tab(phone, 'Device').tap()
  await phone.screen.getByRole('button', { name: device }).tap()
  await says(phone, 'Device ID')
}

/** Starts a slow update, so that its progress can be seen. */
async function updatePillow(phone: PhoneInHand, late = 2500) {
  await open(phone, /Pillow/)
  await row(phone, 'Firmware').tap()
  // Set after the page has opened and before the update starts, so that only the sending of the
  // update is slowed down. With 0 nothing is held up, and the update soon gets to the restart.
  await phone.fault(`${PILLOW}.sendUpdateDetail`, { late })
  await tap(phone, 'Update')
}

/** A text that is longer than any screen. */
const LONG = Array.from({ length: 30 }, (_, line) => `${line + 1}. Hears a quiet breath better than before.`).join(
  '<br>',
)

/**
 * Answers the question for new firmware with version 9.00 and the 30 numbered lines of `LONG`. The
 * app has to ask again to get this answer, so restart it afterwards.
 */
const tellAtLength = (phone: PhoneInHand, devType: number) =>
  phone.fault('/pro/version/h5DevcieVersion/get', {
    answer: { status: 0, data: [{ devType, devVer: '9.00', url: 'https://velorenta.example/1.bin', descr: LONG }] },
  })

/** Binds a new device to Anna, and opens its page. */
async function buy(phone: PhoneInHand, kind: Kind, product: RegExp) {
  // A new device needs two entries: one among the simulated devices, and one on the server that
  // binds it to user 1001. The server has other names for two of the values: `version` becomes
  // `deviceVersion` and `deviceMac` becomes `macAddr`.
  await phone.world(({ devices, server }, kind) => {
    const { deviceId, deviceName, deviceType, version, deviceMac } = devices.add(kind).state
    server.devices.bind(1001, { deviceId, deviceName, deviceType, deviceVersion: version, macAddr: deviceMac })
  }, kind)
  // The binding was made outside the app, so a restart lets the app load the devices again.
  await phone.restart()
  // The home page offers the firmware of Bluetooth lamps.
  if (kind === 'VEY_RVB') await declineFirmware(phone)
  await open(phone, product)
}

/**
 * The row and the page it opens bear the same name. Asking for a heading proves that the page is
 * there, as the row's text alone would also fit.
 */
const guide = async (phone: PhoneInHand, name: string) => {
  await row(phone, name).tap()
  await expect(phone.screen.getByRole('heading', { name })).toBeVisible()
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      'a mattress': (phone) => open(phone, 'Smart Mattress'),
      'its firmware': async (phone) => {
        await row(phone, 'Firmware').tap()
        await says(phone, 'Better sleep stages.')
      },
      'its firmware, while it records': async (phone) => {
        // Tells the app that the mattress is collecting data, so that the tap on Update leads to
        // the warning instead of an update.
        const answer = { collectStatus: 1, timestamp: 1_709_900_000 }
        await phone.fault('R600000000038.getDeviceCollectStatus', { answer })
        await tap(phone, 'Update')
        await says(phone, /interrupt the monitoring/)
      },
      'given away': async (phone) => {
        await back(phone)
        await tap(phone, 'Delete Device')
        // The walk stops at the warning, so the mattress isn't deleted.
        await says(phone, /after deleting/)
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'a music lamp': (phone) => open(phone, /Music Lamp/),
      'a bedside lamp': async (phone) => {
        await back(phone)
        await open(phone, /QL461A/)
      },
      'a bedside lamp is reset': (phone) => guide(phone, 'Restore Factory Settings'),
      'a clock lamp': async (phone) => {
        // Goes back twice, first from the reset guide to the bedside lamp and then to the page
        // with the tabs, which `open` needs.
        await back(phone)
        await back(phone)
        await open(phone, /Clock Lamp/)
      },
      'a clock lamp is reset': (phone) => guide(phone, 'Restore Factory Settings'),
      'a lamp’s alarm': (phone) => phone.restart({ route: '/HowCloseAlarm', params: {} }),
      'a pillow’s alarm': (phone) => phone.restart({ route: '/HowCloseAlarm?deviceType=20490', params: {} }),
      'snoring is heard': async (phone) => {
        await phone.restart({ route: '/snoreanalysis?deviceType=38', params: {} })
        await phone.screen.getByRole('switch').tap()
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'an aroma light': (phone) => buy(phone, 'VEY_RVB', /RV2260/),
      'aroma wears out': (phone) => guide(phone, 'Aroma Activation Duration'),
      'an aroma light forgets all': async (phone) => {
        // The reset guide is reached from a row on the device's page, so the guide opened before
        // has to be left first.
        await back(phone)
        await guide(phone, 'Restore Factory Settings')
      },
      'an aroma light is reset by hand': async (phone) => {
        await tap(phone, 'Unable to reset to factory settings with the mobile phone?')
        await says(phone, 'Long press')
      },
    },
  },
  {
    user: 'anna@example.com',
    walk: {
      'a latex pillow': (phone) => buy(phone, 'KM350', /KM350|Latex/),
      'a latex pillow is full': async (phone) => {
        // The type argument is needed because `plugCharger` belongs to Bluetooth monitors.
        await phone.world(({ devices }) => devices.find<BluetoothMonitor>('KM35000000182').plugCharger(true))
        await says(phone, 'Fully charged')
      },
      'a latex pillow asks iPhones to pair again': async (phone) => {
        // Starts the app again as on an iPhone, as the advice about pairing is meant for that
        // system. The new start also leaves the device's page, so it is opened again.
        await phone.restart({ route: '/start', params: { system: 'IOS', systemVersion: '17.4' } })
        await open(phone, /KM350|Latex/)
        await row(phone, 'Firmware').tap()
        await tap(phone, 'Update')
        await says(phone, /Rebooting/)
        // Gives the pillow 30 seconds to restart before the message that follows is confirmed.
        await phone.pass(30_000)
        await tap(phone, 'confirm')
        await says(phone, /pairing window/)
      },
    },
    screens: {
      'its firmware, told at length': async (phone) => {
        // Waits until the app has started, so that the changed answer and the second start don't
        // fall into the first one.
        await tab(phone, 'Device').waitFor()
        await tellAtLength(phone, 38)
        await phone.restart()
        await decline(phone)
        await open(phone, 'Smart Mattress')
        await row(phone, 'Firmware').tap()
        await says(phone, /^1\. Hears/)
      },
      'a lamp tells of its firmware': async (phone) => {
        // The text after the line break is what the step waits for, so the whole description has
        // arrived by then.
        const offer = { devType: 41, devVer: '9.00', descr: 'Colours change more softly.<br>Small repairs.' }
        await tab(phone, 'Device').waitFor()
        await phone.fault('/pro/version/h5DevcieVersion/get', { answer: { status: 0, data: [offer] } })
        await phone.restart()
        await row(phone, 'QL461A').tap()
        await says(phone, 'Small repairs.')
      },
      'a sensor under a mattress': (phone) => buy(phone, 'W319T_MATTRESS', /Smart Health Mattress/),
    },
  },
  {
    user: 'nina@example.com',
    walk: {
      'a clip-on monitor': async (phone) => {
        await open(phone, /Clip.on/)
        await says(phone, 'High')
      },
      'a health pillow': async (phone) => {
        await back(phone)
        await open(phone, /Pillow/)
      },
    },
    screens: {
      'a pillow’s firmware is on its way': async (phone) => {
        // Uses the delay of 2500 ms, during which the advice to keep the phone close can be seen.
        await updatePillow(phone)
        await says(phone, 'Keep your phone close')
      },
      'a pillow restarts': async (phone) => {
        await updatePillow(phone, 0)
        await says(phone, /Rebooting/)
      },
      'a pillow has lost the phone': async (phone) => {
        await phone.world(({ devices }, name) => {
          // Set before the update starts, so that the connection is lost in the middle of it.
          devices.find(name).state.losesPhone = true
        }, PILLOW)
        await updatePillow(phone)
        await says(phone, /Update Failed/)
      },
    },
  },
  {
    walk: {
      updating: (phone) => update(phone),
      restarting: async (phone) => {
        // The update moves on with the simulated time: after one minute the mattress restarts, and
        // after another, in the next step, the update is complete.
        await phone.pass(MS_PER_MINUTE)
        await says(phone, 'Rebooting Smart Mattress …')
      },
      updated: async (phone) => {
        await phone.pass(MS_PER_MINUTE)
        await says(phone, 'Smart Mattress Firmware Update Complete')
      },
    },
    screens: {
      'update failed': async (phone) => {
        await update(phone, true)
        // One minute is enough here, since a failing update reports its end where the other one
        // would restart.
        await phone.pass(MS_PER_MINUTE)
        await says(phone, 'Smart Mattress Firmware Update Failed')
      },
    },
  },
] satisfies Visit[]
