/*
 * Goes through adding a device, from the search or the list of products to the Wi-Fi password, the
 * pairing and the choice of a side. Small steps are put together into longer ones: `choose` finds
 * a new device by search, `chooseByHand` goes through the product list, and `pair` continues from
 * the password page. What is near the phone has to be settled before the search starts, and so do
 * faults. Within a `walk` each step continues on the page that the last one left.
 */
import type { Visit } from '../../scripts/look/visit'
import type { Kind } from '../../sim/models'
import { back, row, says, tab, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function search(phone: PhoneInHand) {
  await tab(phone, 'Device').tap()
  await tap(phone, 'Add Device')
  await says(phone, 'Searching')
}

/** Puts all devices out of reach. */
const clear = (phone: PhoneInHand) =>
  phone.world(({ devices }) => {
    for (const device of devices.all) device.carry(false)
  })

/**
 * Returns the serial under which the new device appears in the search.
 */
const unpack = (phone: PhoneInHand, kind: Kind) =>
  phone.world(({ devices }, kind) => devices.unpack(kind).state.deviceName, kind)

/** Adds a new device beside the phone, and taps it in the list. */
async function choose(phone: PhoneInHand, kind: Kind) {
  // Has to come before unpacking, or the new device would be put out of reach as well.
  await clear(phone)
  const serial = await unpack(phone, kind)
  await search(phone)
  await phone.screen.getByRole('button', { name: serial }).tap()
  return serial
}

/** Product names are not translated here. */
const pick = ({ screen }: PhoneInHand, product: string) => screen.locator(`button:has-text("${product}")`).tap()

async function openProducts(phone: PhoneInHand) {
  await search(phone)
  await tap(phone, 'Choose your device manually')
  await says(phone, 'Lamps')
}

async function chooseByHand(phone: PhoneInHand, product: string) {
  await openProducts(phone)
  await pick(phone, product)
}

/**
 * Makes a step for one product. It expects the product list to be open already.
 */
const install = (product: string) => async (phone: PhoneInHand) => {
  await pick(phone, product)
  await says(phone, 'Continue')
}
/**
 * Goes back from the last product's instructions to the list first, so it can only follow a step
 * that stopped at such instructions.
 */
const installNext = (product: string) => async (phone: PhoneInHand) => {
  await back(phone)
  await install(product)(phone)
}

async function giveNetwork(phone: PhoneInHand, password = 'goodnight') {
  await phone.screen.getByLabel('Password').first().fill(password)
  await tap(phone, 'Continue')
}

/** Connects the phone to the lamp's own network. */
async function joinLamp(phone: PhoneInHand) {
  // The lamp must exist before its product is chosen, because this path looks for no serial in a
  // list and goes straight through the instructions.
  await unpack(phone, 'QL461A')
  await chooseByHand(phone, 'QL461A')
  await tap(phone, 'Continue')
  await says(phone, 'white light')
  await tap(phone, 'Continue')
  await giveNetwork(phone)
  await says(phone, 'Connect device')
}

async function pair(phone: PhoneInHand, password?: string) {
  await giveNetwork(phone, password)
  // Returns while the pairing is still running. The caller decides how much time passes, and so
  // which outcome is seen.
  await says(phone, 'WLAN Pairing, Do Not Quit')
}

/** Noah has no devices yet. */
export default [
  {
    user: 'noah@example.com',
    walk: {
      'choose by hand': openProducts,
      'install a pillow': install('W318T'),
      'install a clip-on monitor': installNext('G736T'),
      'install a motion bed': installNext('FJR350'),
      'install an aroma lamp': installNext('RV2260-7'),
      'install a lamp': installNext('QL461A'),
      'Wi-Fi key of a lamp': async (phone) => {
        await tap(phone, 'Continue')
        await says(phone, 'white light')
      },
      'install a monitor under the sheet': async (phone) => {
        // Two steps back in all: this one leaves the page about the Wi-Fi key, and the one in
        // `installNext` leaves the instructions.
        await back(phone)
        await installNext('K650TVS-2')(phone)
      },
      'Wi-Fi key of a monitor': (phone) => tap(phone, 'Continue'),
    },
  },
  {
    user: 'noah@example.com',
    walk: {
      'search, empty': async (phone) => {
        await clear(phone)
        await search(phone)
      },
      'search, nothing found': async (phone) => {
        // Continues the search of the step before, with every device still out of reach, until it
        // gives up.
        await phone.pass(10_000)
        await says(phone, /Scanning timed out/)
      },
    },
  },
  {
    user: 'noah@example.com',
    walk: {
      'network of a lamp': joinLamp,
      'phone in the wrong network': async (phone) => {
        await tap(phone, 'Continue')
        await says(phone, /connection failed, please check/)
      },
    },
  },
  {
    user: 'noah@example.com',
    walk: {
      'home Wi-Fi': async (phone) => {
        await choose(phone, 'R600')
        await says(phone, 'Home')
      },
      pairing: async (phone) => {
        await pair(phone)
        // Three seconds in, the pairing is still under way and its progress can be seen.
        await phone.pass(3000)
      },
      'side of a bed': async (phone) => {
        // Together with the three seconds before this makes 25, the same time that the bed with a
        // free side gets below.
        await phone.pass(22_000)
        await says(phone, 'Choose Your Mattress')
        await tap(phone, 'Left')
      },
    },
  },
  {
    user: 'noah@example.com',
    screens: {
      'search, full': async (phone) => {
        await search(phone)
        await phone.pass(1000)
        await says(phone, /^ID:/)
      },
      'pillow or mattress': async (phone) => {
        await choose(phone, 'W319T')
        await phone.screen.getByRole('button', { name: 'Pillow', exact: true }).tap()
      },
      'waits for the button': async (phone) => {
        await choose(phone, 'W318T')
        await says(phone, /press the power button/)
      },
      'new pillow out of reach': async (phone) => {
        // The refusal must be in place before the device is tapped, since the app connects at
        // once.
        await phone.fault('w318tBleApi.connectDevice', { refuse: 1 })
        await choose(phone, 'W318T')
        await says(phone, 'Connection Failed')
      },
      'new device is there': async (phone) => {
        await choose(phone, 'K650T2')
        await says(phone, 'Start Navigating')
      },
      'clip-on guide': async (phone) => {
        await phone.fault('/pro/version/h5DevcieVersion/get', { refuse: 1 })
        await choose(phone, 'TULME2T')
        await tap(phone, 'Start Navigating')
        await says(phone, 'Device Placement')
      },
      'speaker of a new lamp': async (phone) => {
        await choose(phone, 'TD640B')
        await tap(phone, 'Start Navigating')
        await says(phone, 'Connect to Bluetooth')
      },
      'no location': async (phone) => {
        await phone.world((world) => world.phone.change({ location: 0 }))
        await tab(phone, 'Device').tap()
        await tap(phone, 'Add Device')
        await says(phone, 'Location service is not turned on')
      },
      'search for one product': async (phone) => {
        await clear(phone)
        // No R600 was unpacked after the clearing, so the search for it stays empty.
        await chooseByHand(phone, 'R600')
        await says(phone, 'Searching')
      },
      'search for one product, nothing found': async (phone) => {
        await clear(phone)
        await chooseByHand(phone, 'R600')
        await phone.pass(12_000)
        await says(phone, /Click to refresh/)
      },
      'one of several': async (phone) => {
        await clear(phone)
        await unpack(phone, 'R600')
        // A second device of the same kind makes the app show a list with IDs instead of going on
        // with the one it found.
        await unpack(phone, 'R600')
        await chooseByHand(phone, 'R600')
        await says(phone, /^ID:/)
      },
      'Wi-Fi in reach': async (phone) => {
        await choose(phone, 'R600')
        await row(phone, 'Home').tap()
        await says(phone, 'Guests')
      },
      'pairing, wrong password': async (phone) => {
        await choose(phone, 'R600')
        // The password is accepted by the form. That it is wrong shows when the device has tried
        // the network.
        await pair(phone, 'wrong password')
        await phone.pass(30_000)
        await says(phone, /could not get into/)
      },
      'pairing, never online': async (phone) => {
        // The device takes the password but its address can't be learned, so the app keeps asking
        // until it offers 'Retry' after more than two minutes.
        await phone.fault('socketClientApi2.getIP', { refuse: 1 })
        await choose(phone, 'K650TVS3')
        await pair(phone)
        await phone.pass(160_000)
        await says(phone, 'Retry')
      },
      'side of a bed with another user': async (phone) => {
        await phone.world(({ server, devices }) => {
          // This device is added to the world and bound to user 1004 on one side of a double bed
          // before the search, so the user finds it half taken.
          const { deviceId, deviceName, deviceType, version } = devices.add('R600').state
          const side = { deviceSingleORDouble: 'double', leftRight: 0 } as const
          server.devices.bind(1004, { deviceId, deviceName, deviceType, deviceVersion: version, ...side })
        })
        await search(phone)
        // The serial is written out because this device isn't made by `unpack`, which would have
        // returned it.
        await phone.screen.getByRole('button', { name: 'R600000000138' }).tap()
        await says(phone, 'Choose Your Mattress')
      },
      'bed with a free side': async (phone) => {
        // A new bed that nobody has bound, so after the pairing the left side can be taken.
        await choose(phone, 'R645W')
        await pair(phone)
        await phone.pass(25_000)
        await tap(phone, 'Left')
        await tap(phone, 'Continue')
        await says(phone, 'Start Navigating')
      },
    },
  },
] satisfies Visit[]
