import { LAMP_LIGHT } from '../../../platform/kit/sceneLampApi'
import { leaveMusicToDevice } from '../../music/player'
import type { Light, Shine } from '../light'
import type { SceneLamp } from './lamp'
import { endSleepAid } from './sleepAid'

const OFF = 0
const ON = 1

export function lightOf(lamp: SceneLamp): Light {
  const { api, link, last, mode, ready, tell, wish } = lamp
  const { choice, codes } = lamp.manner
  const { dim } = codes

  function now(): Shine {
    const { lightStatus, sleepAssistStatus } = (link.state === 'connected' && mode.value) || {}
    const lit = lightStatus === LAMP_LIGHT.light && sleepAssistStatus !== 1
    return { lit, ...choice.now(), brightness: last.now.BRI }
  }

  /** Where a lamp can be dimmed, a new brightness lights none that is dark: it counts from the next time on. */
  function operationFor(change: Partial<Shine>, { lit }: Shine) {
    if (change.lit === false) return OFF
    if (!dim || Object.keys(change).some((name) => name !== 'brightness')) return ON
    return mode.value?.lightStatus ? (lit ? dim : ON) : OFF
  }

  async function set(change: Partial<Shine>) {
    if (!(await ready())) return 'failed'
    const before = now()
    const [only, more] = Object.keys(change)
    if (only === 'lit' && !more && change.lit === before.lit) return 'done'
    const shine = { ...before, ...change }
    const { lightMode, light, brightness, shown } = choice.tell(shine)
    const operation = operationFor(change, before)
    if (operation === ON) {
      if (change.lit) leaveMusicToDevice()
      // The end of the sleep aid would take this light along.
      const ended = await endSleepAid(lamp)
      if (ended !== 'done') return ended
    }
    // A lamp that changes over to flowing light knows by itself how.
    const data = change.palette !== 'flow' && { endData: api().lightData(lightMode, light) }
    const outcome = await tell(
      'ligthSwitchOpertaion',
      { operation, mode: 1, brightness, lightMode, ...data },
      operation
        ? { lightStatus: LAMP_LIGHT.light, lightBrightness: shine.brightness, ...shown }
        : { lightStatus: LAMP_LIGHT.off },
    )
    if (outcome === 'done') choice.note(shine)
    return outcome
  }

  return {
    palettes: choice.palettes,
    get now() {
      return now()
    },
    set: (change) => wish('light', () => set(change)),
  }
}
