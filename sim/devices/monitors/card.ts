/*
 * Builds the part of a device card that all monitors share, and extends it for those without
 * Wi-Fi. Each side contributes its own controls, which call the monitor with the number of that
 * side. `bluetoothMonitorCard` keeps the shared state line and appends its controls after the
 * shared ones.
 */
import { isOnJourney, type Place, place } from '../../sleepers/sleeper'
import type { Control } from '../../things'
import type { OwnCard } from '../card'
import type { BluetoothMonitor } from './bluetoothMonitor'
import type { Monitor } from './monitor'

/**
 * A choice beside the real places. `move` doesn't take it, so the setter below sends it to
 * `depart` instead.
 */
const JOURNEY = 'journey'
const PLACES: { value: Place | typeof JOURNEY; name: string }[] = [
  { value: 'away', name: 'Out of bed' },
  { value: 'awake', name: 'In bed, awake' },
  { value: 'asleep', name: 'Asleep' },
  { value: JOURNEY, name: 'Away for days' },
]

function sleeperControls(monitor: Monitor, side: number): Control[] {
  const twoSided = monitor.state.sides.length > 1
  const who = twoSided ? ['Left sleeper', 'Right sleeper'][side] : 'Sleeper'
  const { sleeper } = monitor.state.sides[side]
  const leave: Control = { kind: 'button', name: `${who} unbinds it`, press: () => monitor.release(side) }
  return [
    {
      kind: 'choice',
      name: who,
      options: PLACES,
      // The journey is checked first, because `place` can only answer with one of the three
      // places.
      value: () => (isOnJourney(sleeper) ? JOURNEY : place(sleeper)),
      set: (to) => (to === JOURNEY ? monitor.depart(side) : monitor.move(to as Place, side)),
    },
    { kind: 'button', name: `${who} turns over`, press: () => monitor.turnOver(side) },
    ...(twoSided ? [leave] : []),
  ]
}

/** The monitor's state and the controls for its sleepers. */
export const monitorCard = (monitor: Monitor): OwnCard => ({
  state() {
    const since = monitor.state.sides.flatMap(({ collectingSince }) => collectingSince || [])
    // The earliest start counts when both sides record. The empty string tells the caller that
    // there is nothing to show.
    return since.length ? `recording since ${new Date(Math.min(...since)).toTimeString().slice(0, 5)}` : ''
  },
  controls: monitor.state.sides.flatMap((_, side) => sleeperControls(monitor, side)),
})

export const bluetoothMonitorCard = (monitor: BluetoothMonitor): OwnCard => ({
  ...monitorCard(monitor),
  controls: [
    ...(monitorCard(monitor).controls ?? []),
    {
      kind: 'switch',
      name: 'On the charger',
      value: () => monitor.state.charging,
      // `plugCharger` also reports the battery to the phones, so the state must not be set
      // directly here.
      set: (charging) => monitor.plugCharger(charging),
    },
    {
      kind: 'button',
      name: 'Press its button',
      // Outside the time in which the monitor awaits its button, a press does nothing; `isAwaited`
      // shows when it matters.
      press: () => monitor.pressButton(),
      isAwaited: () => monitor.awaitsButton,
    },
  ],
})
