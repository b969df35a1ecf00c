import { type Clock, ownClock } from './clock'
import { Devices } from './devices/devices'
import { Faults } from './faults'
import { type KitObjects, simulatedKit } from './kit/kit'
import { Phone } from './phone/phone'
import { playerInHand } from './phone/player'
import { friendFarAway } from './server/friends'
import { Server } from './server/server'
import type { Letter, Thing } from './things'

/**
 * What outlives a restart of the app and of the phone: plain data only, so that it can be kept in the browser's
 * database. Each part of the world holds its own member and fills it when it is missing.
 */
export interface Memory {
  [part: string]: unknown
}

/** A part of the memory, made by `first` when the world is new. */
export function remember<T extends object>(memory: Memory, part: string, first: () => T): T {
  memory[part] ??= first()
  return memory[part] as T
}

/** The phone, the maker's server and the devices: all that stands outside the page. */
export interface World {
  clock: Clock
  memory: Memory
  faults: Faults
  /** What the page asked for and nobody here knows. A test with such an error fails. */
  errors: string[]
  /** The devices in the person's room, each with what a hand can do to it. */
  things: Thing[]
  /** E-mails and text messages, oldest first. */
  letters: Letter[]
  server: Server
  phone: Phone
  devices: Devices
  kit: KitObjects
}

export function createWorld(clock: Clock = ownClock, memory: Memory = {}): World {
  const world = { clock, memory, faults: new Faults(clock), errors: [], things: [], letters: [] } as unknown as World
  world.server = new Server(world)
  world.phone = new Phone(world)
  world.devices = new Devices(world)
  world.things.push(playerInHand(world.phone.player))
  const friend = world.server.accounts.named('chloe@example.com')
  if (friend) world.things.push(friendFarAway(world, friend.userId))
  world.kit = simulatedKit(world)
  return world
}
