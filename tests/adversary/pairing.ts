/*
 * Plays the linking of a lamp with a sleep monitor: the walk turns two options off and confirms,
 * and `end` waits until the server's pairing has both flags at 0. The options are toggles, so
 * their state is read before a tap, which lets the walk be repeated.
 */
import { home, untrueAtHome } from '../../scripts/adversary/commonSteps'
import type { Person } from '../../scripts/adversary/person'
import type { Scenario } from '../../scripts/adversary/scenario'
import { demo, row, tab } from '../hand'

const ONLY_SERVER_KNOWS = 'Only the server can know that it has saved the change.'

const wakes = ({ screen }: Person) => screen.getByRole('switch', { name: 'Wake up in the morning' })
/**
 * Goes from scene 1001 to the device in its 'sleepAid' role, and from that device to its pairing.
 */
const pairing = (person: Person) =>
  person.world(({ server }) => server.lamps.pairingOf(server.scenes.deviceInRole(1001, 'sleepAid') ?? ''))

export default {
  'a lamp for a monitor': {
    user: demo.name,
    begin: home,
    async walk(person) {
      await person.taps(tab(person, 'Device'))
      await person.taps(row(person, 'Smart Connect'))
      await person.taps(person.screen.getByRole('button', { name: 'Sleep Monitor' }))
      await person.taps(person.screen.getByRole('button', { name: 'Sleep aid at night' }))
      const light = (pressed: boolean) => person.screen.getByRole('button', { name: 'Turn Off the Light', pressed })
      // Waits for the button in either state, so that the question on the next line is put to a
      // page that has loaded.
      await person.sees(person.button('Turn Off the Light'))
      // Taps only a pressed button. If an earlier try has released it, another tap would press it
      // again.
      if (await person.canSee(light(true))) await person.taps(light(true))
      await person.taps('Yes')
      await person.sees(wakes(person))
      if (await wakes(person).isChecked()) await person.taps(wakes(person))
      await person.pressBack()
      await person.sees(row(person, 'Smart Connect'))
    },
    end: (person) =>
      person.until('a lamp that keeps its light', async () => {
        // Both must be off: `closeLight` 0 with `morningFlag` 1 keeps the wait going.
        const { closeLight, morningFlag } = await pairing(person)
        return closeLight === 0 && morningFlag === 0
      }),
    untrue: untrueAtHome,
    except: {
      '/pro/scene/update, lost': ONLY_SERVER_KNOWS,
      '/pro/td650/clock/config/addIntelligentDevice, lost': ONLY_SERVER_KNOWS,
    },
  },
} satisfies Record<string, Scenario>
