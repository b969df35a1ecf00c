import type { Person, Step } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import type { BluetoothMonitor } from '../../sim/devices/monitors/bluetoothMonitor'
import type { Kind } from '../../sim/models'
import { row, tab } from '../hand'

/** Has no devices yet. */
const user = 'noah@example.com'

/** Adds a new device, and puts all others out of reach. */
async function unpack(person: Person, kind: Kind) {
  await person.taps(tab(person, 'Device'))
  await person.world(({ devices }, kind) => {
    for (const device of devices.all) device.carry(false)
    devices.unpack(kind)
  }, kind)
}

/**
 * The name of the new device in the list. A device with its own network is listed by that. After a failed try its key
 * is pressed again, since the phone may still be in that network, which the app doesn't accept as a home network.
 */
const newest = (person: Person) =>
  person.world(({ devices, phone }) => {
    const device = devices.all[devices.all.length - 1]
    if (!device.model.opens) return device.state.deviceName
    device.wifi.forget()
    phone.join('Home')
    return device.ownNetwork?.ssid ?? ''
  })
const listed = ({ screen }: Person) => screen.locator('.device-card')

const isOnServer = (person: Person) =>
  person.world(({ server, devices }, name) => {
    const id = server.accounts.named(name)?.userId ?? 0
    const { deviceId } = devices.all[devices.all.length - 1]
    return server.devices.of(id).some((own) => own.deviceId === deviceId)
  }, user)

/** Adds the new device, unless an earlier try has done it. */
const add = (kind: Kind, steps: (person: Person) => Step[]): Scenario => ({
  user,
  begin: (person) => unpack(person, kind),
  async walk(person) {
    await person.taps(tab(person, 'Device'))
    if (await person.canSee(listed(person))) return
    await person.taps('Add Device')
    const found = person.button(new RegExp(await newest(person)))
    await person.follows([[found, () => person.taps(found)], ...steps(person)])
    await person.taps('Start Navigating')
  },
  async end(person) {
    await person.taps(tab(person, 'Device'))
    await person.sees(listed(person))
    await person.until('a device that is theirs', () => isOnServer(person))
  },
  untrue: {
    'the app and the server disagree about whose device it is': async (person) =>
      (await person.canSee(person.screen.getByRole('heading', { name: 'My Device' }))) &&
      (await person.canSee(listed(person))) !== (await isOnServer(person)),
  },
})

const joinsWifi = (person: Person): Step => {
  const password = person.screen.getByRole('textbox', { name: 'Password' })
  const give = async () => {
    await person.fills(password, 'goodnight')
    await person.taps('Continue')
  }
  return [password, give]
}

/** The phone connects to the device's own network, and later returns to its own by itself. */
const visitsDevice = (person: Person): Step => {
  const visit = async () => {
    await person.world(({ devices, phone }) => phone.join(devices.all[devices.all.length - 1].ownNetwork?.ssid ?? ''))
    await person.taps('Continue')
  }
  return [person.screen.getByText(/ XXXX/), visit]
}

const isInWifi = (person: Person) =>
  person.world(({ devices }) => devices.all[devices.all.length - 1].state.wifi.network?.ssid === 'Home')
const isChanged = (person: Person) => person.canSee(person.screen.getByText('Successful!'))

/** A monitor that was used elsewhere gets the Wi-Fi of the new home. */
const changeWifi: Scenario = {
  user,
  begin: (person) =>
    person.world(({ devices, server }) => {
      const { deviceId, deviceName, deviceType, version } = devices.unpack('K650TVS2').state
      server.devices.bind(1005, { deviceId, deviceName, deviceType, deviceVersion: version })
    }),
  async walk(person) {
    await person.restart()
    await newest(person)
    await person.taps(tab(person, 'Device'))
    await person.taps(listed(person))
    await person.taps(row(person, 'Change WLAN'))
    await person.follows([joinsWifi(person), visitsDevice(person)])
    await person.sees(person.screen.getByText('Successful!'))
    await person.taps('confirm')
  },
  async end(person) {
    await person.until('a monitor in the Wi-Fi', () => isInWifi(person))
    await person.sees(person.screen.getByText('Device ID'))
  },
  untrue: {
    'the monitor is in the Wi-Fi': async (person) => (await isChanged(person)) && !(await isInWifi(person)),
  },
}

export default {
  'bring a pillow home': add('W672M', (person) => {
    const press = () =>
      person.world(({ devices }) => (devices.all[devices.all.length - 1] as unknown as BluetoothMonitor).pressButton())
    return [[person.screen.getByText(/press the power button/), press]]
  }),

  'bring a bed home': {
    ...add('R645W', (person) => {
      const side = person.button('Left')
      const choose = async () => {
        await person.taps(side)
        await person.taps('Continue')
      }
      return [joinsWifi(person), [side, choose]]
    }),
    like: 'bring a pillow home',
  },

  'bring a lamp home over its own network': {
    ...add('QL461A', (person) => [joinsWifi(person), visitsDevice(person)]),
    like: 'bring a pillow home',
  },

  'give a monitor another Wi-Fi': { ...changeWifi, like: 'bring a lamp home over its own network' },
} satisfies Record<string, Scenario>
