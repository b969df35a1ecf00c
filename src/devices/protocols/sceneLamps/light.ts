import type { Light, Shine } from '../../capabilities/light'
import type { Outcome } from '../../capabilities/outcome'
import { stopPhoneMusic } from '../../music/player'
import { isLitAlready, isOnly } from '../lightChange'
import { type SceneLamp, SWITCH, sleepAidOff } from './lamp'
import { endSleepAid } from './sleepAid'

export function lightOf(lamp: SceneLamp): Light {
  const { api, state, tellNow } = lamp
  const { choice, codes } = lamp.options

  /** On lamps with a command for dimming, a new brightness doesn't switch the light on. */
  function operationFor(change: Partial<Shine>) {
    const { light, sleepAid } = state.confirmed
    if (change.lit === false) return SWITCH.off
    if (!codes.dim || !isOnly(change, 'brightness')) return SWITCH.on
    if (light.lit) return codes.dim
    // The command for "off" also has a brightness, with which the light comes on the next time. But it would also
    // switch off the light of the sleep aid.
    return sleepAid.light ? SWITCH.on : SWITCH.off
  }

  async function send(
    change: Partial<Shine>,
    isWanted: () => boolean,
    confirmStep: (done: typeof sleepAidOff) => void,
  ): Promise<Outcome> {
    if (isLitAlready(change, state)) return 'done'
    const operation = operationFor(change)
    const shine = { ...state.shown.light, ...change }
    if (operation === SWITCH.on) {
      // This light ends the sleep aid: that of the phone, and that of the lamp.
      if (change.lit) stopPhoneMusic()
      // It has to end first. Later its end would switch off this light, too.
      const ended = await endSleepAid(lamp)
      if (ended !== 'done') return ended
      confirmStep(sleepAidOff)
      if (!isWanted()) return 'dropped'
    }
    const { lightMode, light, brightness } = choice.encode(shine)
    // To change to flowing light, a lit lamp needs no data.
    const changesToFlow = change.palette === 'flow' && change.lit === undefined
    const data = !changesToFlow && { endData: api().lightData(lightMode, light) }
    const outcome = await tellNow('ligthSwitchOpertaion', { operation, mode: 1, brightness, lightMode, ...data })
    if (outcome === 'done') choice.remember(shine)
    return outcome
  }

  return {
    palettes: choice.palettes,
    get state() {
      return state.shown.light
    },
    set(change) {
      const switchesOn = operationFor(change) === SWITCH.on
      return state.tell({
        subject: 'light',
        change,
        wish: { light: switchesOn ? { ...change, lit: true } : change },
        ends: switchesOn ? ['sleepAid', 'sleepAid light', 'music'] : [],
        isUrgent: change.lit === false,
        send,
      })
    },
  }
}
