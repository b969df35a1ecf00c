/*
 * Builds the simulated surroundings of the page and wires their parts together. A shared ground
 * with the clock, memory, faults and lists comes first, and the server, the devices, the phone and
 * the kit are then built on it in that order, as each takes the earlier ones as arguments. The
 * spreads copy only references, so all parts work on the same lists.
 */
import { type Clock, ownClock } from './clock'
import { boxesCard } from './devices/boxes'
import { Devices } from './devices/devices'
import { dialectCard, dialectOf } from './dialect'
import { Faults } from './faults'
import type { Ground } from './ground'
import { type KitObjects, simulatedKit } from './kit/kit'
import type { Memory } from './memory'
import { topics } from './phone/answers'
import { Phone } from './phone/phone'
import { playerCard } from './phone/player'
import { peopleOutside } from './server/outside'
import { addPeople } from './server/people'
import { routes } from './server/routes'
import { Server } from './server/server'

/** All that is outside the page: the phone, the maker's server and the devices. */
export interface World extends Ground {
  server: Server
  devices: Devices
  phone: Phone
  kit: KitObjects
}

/** A second phone in the same room, with an empty memory. */
export function anotherPhone({ kit: _, phone: __, ...around }: World): Pick<World, 'phone' | 'kit'> {
  // The empty memory must come after the spread to replace the first phone's. Server and devices
  // stay shared.
  const phone = new Phone({ ...around, memory: {} }, topics)
  return { phone, kit: simulatedKit({ ...around, phone }) }
}

/** Each part knows only those that are created before it. */
export function createWorld(clock: Clock = ownClock, memory: Memory = {}): World {
  const ground: Ground = {
    clock,
    memory,
    faults: new Faults(clock),
    dialect: dialectOf(memory),
    errors: [],
    things: [],
    letters: [],
  }
  const server = new Server(ground, routes)
  // A server that already has accounts keeps them and gets no second set of people.
  if (!server.accounts.list.length) addPeople(server, clock.now())
  const devices = new Devices({ ...ground, server })
  const phone = new Phone({ ...ground, server, devices }, topics)
  const kit = simulatedKit({ ...ground, devices, phone })
  ground.things.push(boxesCard(devices), playerCard(phone.player))
  // The user is read through a function, so a later log-in on the phone counts too.
  ground.things.push(...peopleOutside(ground, server, () => phone.user), dialectCard(ground.dialect))
  return { ...ground, server, devices, phone, kit }
}
