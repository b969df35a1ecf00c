/*
 * Describes each kind of lamp as someone holding it would find it: a text about its light and
 * sound, and controls for its key, gestures and set-up. The function `state` gives the common part
 * of the text, to which the kinds add a time, scent or alarms. Each call of `state()` reads the
 * lamp afresh, and the controls act on that same lamp.
 */
import type { Control } from '../../things'
import type { InHand } from '../hand'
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

/** The lamp's light and sound in words. */
function state({ state: { shines, brightness, plays, track, volume } }: Lamp) {
  // The brightness is left out when the lamp is dark: `dark`, but `lit, 40 %`.
  const light = shines === 'off' ? lights.off : `${lights[shines]}, ${brightness} %`
  return plays ? `${light}, plays ${track} at ${volume}` : light
}

/**
 * Reads and writes the state object it was given, so the lamp must go on using that same object.
 */
const setUp = ({ state }: Lamp): Control => ({
  kind: 'switch',
  name: 'Being set up',
  value: () => state.settingUp,
  set: (settingUp) => {
    state.settingUp = settingUp
  },
})

export const wifiLampInHand = (lamp: WifiLamp): InHand => ({
  state() {
    // Adds the error of the lamp's clock in milliseconds: with 60000, a lamp shows 08:01 at 08:00.
    const now = new Date(lamp.now() + lamp.state.clockIsOff)
    return lamp.model.speaker ? `${state(lamp)}, ${two(now.getHours())}:${two(now.getMinutes())}` : state(lamp)
  },
  controls: [
    { kind: 'button', name: 'Press its key', press: () => lamp.pressKey() },
    { kind: 'button', name: 'Another phone makes it red', press: () => lamp.turnRed() },
    setUp(lamp),
  ],
})

export const musicLampInHand = (lamp: MusicLamp): InHand => ({
  state: () => state(lamp),
  controls: [
    { kind: 'button', name: 'Press its key', press: () => lamp.pressKey() },
    { kind: 'button', name: 'Wave over it', press: () => lamp.wave() },
    { kind: 'button', name: 'Hold a hand above it', press: () => lamp.hover() },
  ],
})

const scents = ['a little scent', 'scent', 'much scent']

export const aromaLightInHand = (lamp: AromaLight): InHand => ({
  // The rate is one more than its place in `scents`: 3 gives `much scent`, and 0 finds no entry,
  // so the text ends without a scent.
  state: () => [state(lamp), scents[lamp.state.scent - 1]].filter(Boolean).join('; '),
  controls: [{ kind: 'button', name: 'Press its key', press: () => lamp.pressKey() }],
})

export const clockLampInHand = (lamp: ClockLamp): InHand => ({
  state() {
    const { aroma, config, alarms } = lamp.state
    // Lists every alarm that is switched on, whatever its days, and pads the time: hour 7 and
    // minute 0 give `07:00`.
    const waking = alarms.filter(({ on }) => on).map(({ hour, minute }) => `${two(hour)}:${two(minute)}`)
    // `display` is empty in the dark hours and is then put into words. The other empty or missing
    // parts, such as the scent for `aroma` 3, are filtered out below so that no stray `; `
    // remains.
    const seen = [
      lamp.display || 'dark display',
      state(lamp),
      scents[aroma],
      config.bleFlag ? '' : 'speaker off',
      waking.length ? `wakes at ${waking.join(', ')}` : '',
    ]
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
