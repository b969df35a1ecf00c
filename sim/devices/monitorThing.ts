/*
 * Turns a monitor into a named thing with a line of state and a list of controls. The state and
 * the switch values are functions, so each call reads the monitor as it is at that moment. The
 * list of controls is built once per call of `monitorThing` and gets one group for each side.
 * Actions go to the monitor or to its server, except the switch for a failing update, which writes
 * into the state.
 */
import { type Place, place } from '../sleepers/sleeper'
import type { Control, Thing } from '../things'
import type { Monitor } from './monitor'

const NAMES: Record<number, string> = {
  38: 'Smart mattress R600',
  52: 'Bedding module R6452W',
  37: 'Monitor K650TVS-2',
  20489: 'Monitor K650TVS-3',
}

const PLACES: { value: Place; name: string }[] = [
  { value: 'away', name: 'Out of bed' },
  { value: 'awake', name: 'In bed, awake' },
  { value: 'asleep', name: 'Asleep' },
]

function sleeperControls(monitor: Monitor, side: number): Control[] {
  const twoSided = monitor.state.sides.length > 1
  // With two sides, side 0 is the left one and side 1 the right one.
  const who = twoSided ? ['Left sleeper', 'Right sleeper'][side] : 'Sleeper'
  const leave: Control = {
    kind: 'button',
    name: `${who} unbinds it`,
    press: () => monitor.server.release(monitor, side),
  }
  return [
    {
      kind: 'choice',
      name: who,
      options: PLACES,
      value: () => place(monitor.state.sides[side].sleeper),
      set: (to) => monitor.move(to as Place, side),
    },
    { kind: 'button', name: `${who} turns over`, press: () => monitor.turnOver(side) },
    ...(twoSided ? [leave] : []),
  ]
}

function state({ state, online }: Monitor): string {
  // The order decides: a monitor without power is reported as such and not as offline, and
  // recording is mentioned only while it is online.
  if (!state.powered) return 'without power'
  if (!online) return 'offline'
  // A side that isn't recording has a falsy start and is dropped, otherwise `Math.min` would pick
  // it. Sides that began at 22:40 and 23:10 give "recording since 22:40".
  const since = state.sides.flatMap(({ collectingSince }) => collectingSince || [])
  return since.length ? `recording since ${new Date(Math.min(...since)).toTimeString().slice(0, 5)}` : 'online'
}

/** What a person beside the phone can do with a monitor, and with who sleeps on it. */
export const monitorThing = (monitor: Monitor): Thing => ({
  name: NAMES[monitor.deviceType],
  state: () => state(monitor),
  controls: [
    {
      kind: 'switch',
      name: 'Power plug',
      value: () => monitor.state.powered,
      set: (on) => (on ? monitor.plugIn() : monitor.pullPlug()),
    },
    {
      kind: 'switch',
      name: 'Near the phone',
      value: () => monitor.state.inRange,
      set: (near) => monitor.carry(near),
    },
    { kind: 'button', name: 'Break its connection', press: () => monitor.server.closeNode(monitor) },
    {
      kind: 'switch',
      name: 'Next update fails',
      value: () => monitor.state.firmware.breaks,
      set: (breaks) => {
        monitor.state.firmware.breaks = breaks
      },
    },
    ...monitor.state.sides.flatMap((_, side) => sleeperControls(monitor, side)),
  ],
})
