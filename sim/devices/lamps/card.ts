/*
 * Builds a card for each kind of lamp: a text that is put together anew whenever `state()` is
 * called, and controls that act on the live lamp. The function `state` words what the kinds have
 * in common, and each card adds its own clock time, display or scent. The buttons call methods of
 * the lamp, while the set-up switch writes to its state directly.
 */
import type { Control } from '../../things'
import type { OwnCard } from '../card'
import { type Alarm, nextRing } from './alarm'
import type { AromaLight } from './aromaLight'
import type { ClockLamp } from './clockLamp'
import type { Lamp } from './lamp'
import type { MusicLamp } from './musicLamp'
import type { WifiLamp } from './wifiLamp'

const two = (value: number) => String(value).padStart(2, '0')

const lights = {
  off: 'dark',
  light: 'lit',
  sleepAid: 'warm light to fall asleep',
  relax: 'breathes',
  night: 'night light',
  alarm: 'wakes',
}

function alarmInWords({ hour, minute, lasts, snooze }: Alarm) {
  const time = `${two(hour)}:${two(minute)}`
  // A snooze takes precedence over `lasts`, and 0 snoozes count as none: 7:05 with a snooze of 5
  // min gives `07:05 (snooze: 5 min)`.
  if (snooze?.times) return `${time} (snooze: ${snooze.minutes} min)`
  return lasts ? `${time} for ${lasts} min` : time
}

/** The lamp's light, sound and alarms in words. */
function state({ helpsSleep, now, state: { shines, brightness, plays, track, volume, aidLasts, alarms } }: Lamp) {
  // Alarms without a next ring, as `nextRing` sees it, are left out.
  const waking = alarms.filter((alarm) => nextRing(alarm, now())).map(alarmInWords)
  const seen = [
    shines === 'off' ? lights.off : `${lights[shines]}, ${brightness} %`,
    plays && `plays ${track} at ${volume}`,
    helpsSleep && `ends after ${aidLasts} min`,
    waking.length > 0 && `wakes at ${waking.join(', ')}`,
  ]
  // Parts that do not apply are `false` and drop out here, which leaves for example `lit, 40 %,
  // plays 12 at 10`.
  return seen.filter(Boolean).join(', ')
}

/**
 * Holds on to the state object itself, so the switch works only as long as the lamp changes that
 * object and does not replace it.
 */
const setUp = ({ state }: Lamp): Control => ({
  kind: 'switch',
  name: 'Being set up',
  value: () => state.settingUp,
  set: (settingUp) => {
    state.settingUp = settingUp
  },
})

export const wifiLampCard = (lamp: WifiLamp): OwnCard => ({
  state() {
    // `clockIsOff` is in milliseconds and shifts the true time to what the lamp believes.
    const now = new Date(lamp.now() + lamp.state.clockIsOff)
    return lamp.model.speaker ? `${two(now.getHours())}:${two(now.getMinutes())}; ${state(lamp)}` : state(lamp)
  },
  controls: [
    { kind: 'button', name: 'Press its key', press: () => lamp.pressKey() },
    { kind: 'button', name: 'Another phone makes it red', press: () => lamp.turnRed() },
    setUp(lamp),
  ],
})

export const musicLampCard = (lamp: MusicLamp): OwnCard => ({
  state: () => state(lamp),
  controls: [
    { kind: 'button', name: 'Press its key', press: () => lamp.pressKey() },
    { kind: 'button', name: 'Wave over it', press: () => lamp.wave() },
    { kind: 'button', name: 'Hold a hand above it', press: () => lamp.hover() },
  ],
})

const scents = ['a little scent', 'scent', 'much scent']

export const aromaLightCard = (lamp: AromaLight): OwnCard => ({
  // Scent counts from 1, so 1 gives `a little scent`; 0 looks up index -1, finds nothing and is
  // filtered out.
  state: () => [state(lamp), scents[lamp.state.scent - 1]].filter(Boolean).join('; '),
  controls: [{ kind: 'button', name: 'Press its key', press: () => lamp.pressKey() }],
})

export const clockLampCard = (lamp: ClockLamp): OwnCard => ({
  state() {
    const { aroma, config } = lamp.state
    // Unlike the aroma light, the clock counts its scents from 0 and needs no `- 1`; its 3 for
    // none lies past the end of the list.
    const seen = [lamp.display || 'dark display', state(lamp), scents[aroma], config.bleFlag ? '' : 'speaker off']
    return seen.filter(Boolean).join('; ')
  },
  controls: [
    { kind: 'button', name: 'Press its key', press: () => lamp.pressKey() },
    ...(lamp.model.server
      ? [{ kind: 'button', name: 'Another phone makes it red', press: () => lamp.turnRed() } as const]
      : []),
    setUp(lamp),
  ],
})
