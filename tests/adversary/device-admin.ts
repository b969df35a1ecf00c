/*
 * Covers the upkeep of devices: firmware updates for a pillow and a mattress, a factory reset of
 * an aroma light, and the removal of a mattress from an account. The walks tap through the app,
 * while isNew, runsNew, userOfLight and isGone read the result from the simulated devices or the
 * server. Since an update or a removal may have succeeded although the app didn't show it, most
 * retries look at the current state before they repeat anything.
 */
import { BED, home } from '../../scripts/adversary/commonSteps'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import type { AromaLight } from '../../sim/devices/lamps/aromaLight'
import { MS_PER_MINUTE } from '../../sim/units'
import { demo, row, tab } from '../hand'

/** Longer than the timeout of an update, which is ten minutes. */
const PATIENCE = 15 * MS_PER_MINUTE

/**
 * The version is compared as exact text. The key that begin removes in 'new firmware' contains the
 * same version, so the two must change together.
 */
const isNew = (person: Person) => person.world(({ devices }, bed) => devices.find(bed).state.version === '1.53', BED)

const complete = ({ screen }: Person) => screen.getByText('Smart Mattress Firmware Update Complete')

/** Starts the update from the dialog on the home page, or from the screen where an earlier try has ended. */
const update = async (person: Person) => {
  // A visible Retry means that an earlier try ended on the update screen; otherwise the dialog's
  // button starts the update.
  const retry = person.button('Retry')
  await person.taps((await person.canSee(retry)) ? retry : 'Updating Now')
  await person.sees(complete(person), PATIENCE)
  await person.taps('confirm')
}

/**
 * An account with no devices at all also passes, because every is true for an empty list.
 */
const isGone = (person: Person) =>
  person.world(({ server }) => server.devices.of(1001).every(({ deviceType }) => deviceType !== 38))

/** Unbinds the mattress, unless an earlier try has done it. */
async function giveMattressAway(person: Person) {
  await person.taps(tab(person, 'Device'))
  // The other device is awaited first as a sign that the list is there. Without it, a list that is
  // still loading would look like one without the mattress, and the function would return too
  // early.
  await person.sees(person.button(/K650TVS/))
  if (!(await person.canSee(person.button(/Mattress/)))) return
  await person.taps(person.button(/Mattress/))
  await person.taps('Delete Device')
  await person.taps(person.screen.getByRole('dialog').getByRole('button', { name: 'Delete Device' }))
}

const PILLOW = 'W35TH00000083'
const AROMA = 'RV35000000024'

/**
 * The target version comes from the pillow's model. If the model has no newer version, the
 * comparison is with undefined and a version text never equals it.
 */
const runsNew = (person: Person) =>
  person.world(({ devices }, name) => {
    const { state, model } = devices.find(name)
    return state.version === model.newer?.version
  }, PILLOW)

/** Opens a row on the page of a device. */
async function openRow(person: Person, device: RegExp, name: string) {
  await person.taps(tab(person, 'Device'))
  await person.taps(person.button(device))
  await person.taps(row(person, name))
}

async function updatePillow(person: Person) {
  const retry = person.button('Retry')
  await person.taps((await person.canSee(retry)) ? retry : 'Update')
  await person.sees(person.screen.getByText(/Pillow.* Firmware Update Complete/), PATIENCE)
  await person.taps('confirm')
}

const userOfLight = (person: Person) =>
  person.world(({ devices }, name) => devices.find<AromaLight>(name).state.userId, AROMA)

export default {
  'new firmware for a pillow': {
    user: 'nina@example.com',
    async begin(person) {
      await openRow(person, /Pillow/, 'Firmware')
      await person.sees(person.button('Update'))
    },
    walk: updatePillow,
    async end(person) {
      await person.until('the new firmware', () => runsNew(person))
      await person.sees(person.screen.getByText(/Latest Version/))
    },
    // There are three ways on: Retry on the screen repeats the update at once; otherwise the app
    // restarts and the Firmware row is opened, and the update runs only if the pillow still has
    // the old version.
    async again(person) {
      if (await person.canSee(person.button('Retry'))) return updatePillow(person)
      await person.restart()
      await openRow(person, /Pillow/, 'Firmware')
      if (!(await runsNew(person))) await updatePillow(person)
    },
    untrue: {
      'the update is complete': async (person) =>
        (await person.canSee(person.screen.getByText(/Firmware Update Complete/))) && !(await runsNew(person)),
    },
  },
  'take all settings from an aroma light': {
    user: 'noah@example.com',
    // The light must belong to the user on both sides: the server lists it for account 1005, and
    // the light itself stores 1005 as its userId. End waits for that userId to become 0, so
    // without setting it here the check might pass before the reset.
    async begin(person) {
      await person.world(({ devices, server }, name) => {
        const light = devices.find<AromaLight>(name)
        const { deviceId, deviceName, deviceType, version: deviceVersion } = light.state
        server.devices.bind(1005, { deviceId, deviceName, deviceType, deviceVersion })
        light.state.userId = 1005
      }, AROMA)
      // The binding was made behind the app's back, so the app starts afresh before the light is
      // looked up in its list.
      await person.restart()
      await openRow(person, /Aroma/, 'Restore Factory Settings')
    },
    // Begin has tapped the row of this name; this tap is for the button on the page behind it.
    walk: (person) => person.taps('Restore Factory Settings'),
    async end(person) {
      await person.until('an empty light', async () => (await userOfLight(person)) === 0)
      await person.sees(person.screen.getByText('Device ID'))
    },
    async again(person) {
      await person.returns()
      await openRow(person, /Aroma/, 'Restore Factory Settings')
      await person.taps('Restore Factory Settings')
    },
    untrue: {
      'the light is empty': async (person) =>
        (await person.canSee(person.screen.getByText('Device ID'))) && (await userOfLight(person)) !== 0,
    },
  },
  'give a device away': {
    user: demo.name,
    begin: home,
    walk: giveMattressAway,
    // The server must no longer list the mattress, and the remaining device must be visible, which
    // shows that the list itself is on the screen.
    async end(person) {
      await person.until('an account without it', () => isGone(person))
      await person.sees(person.button(/K650TVS/))
    },
    untrue: {
      'the mattress is gone': async (person) =>
        (await person.canSee(person.button(/K650TVS/))) &&
        !(await person.canSee(person.button(/Mattress/))) &&
        !(await isGone(person)),
    },
  },
  'new firmware': {
    user: demo.name,
    async begin(person) {
      // The update has not been declined yet.
      await person.world(() => localStorage.removeItem('newver_38_1.53'))
      // The entry is removed before the restart, so that the app starts without it and offers the
      // update again.
      await person.restart()
      await person.sees(person.button('Updating Now'))
    },
    walk: update,
    async end(person) {
      await person.until('the new firmware', () => isNew(person))
      await home(person)
    },
    /** If the update isn't installed, the next start asks again. */
    async again(person) {
      // On the Retry screen the update goes on without a restart. Otherwise the version is checked
      // after the restart, because no dialog can be expected once the mattress has the new
      // firmware.
      if (await person.canSee(person.button('Retry'))) return update(person)
      await person.restart()
      if (!(await isNew(person))) await update(person)
    },
    untrue: {
      'the update is complete': async (person) => (await person.canSee(complete(person))) && !(await isNew(person)),
    },
  },
} satisfies Record<string, Scenario>
