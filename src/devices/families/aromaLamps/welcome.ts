import { ask, kit } from '../../../platform/kit/kit'
import { secondsEastOfUtc, timestamp } from '../../../platform/time/clock'
import { DEVICE_TYPE_VEY_RVB_7 } from '../../kinds/codes'
import type { MakeWelcome } from '../welcome'
import { logIn } from './logIn'

/** They keep the time, and belong to whoever has told it last. */
const welcome: MakeWelcome = (kind) => {
  const api = () => kit()[kind === DEVICE_TYPE_VEY_RVB_7 ? 'rv22607BleApi' : 'rv22605Api']
  return {
    api,
    hasAddress: true,
    async introduce() {
      const clock = { timestamp: timestamp(), timezoneOffset: secondsEastOfUtc(), season: 0, seasonOffset: 0 } as const
      return (await logIn(api())) && (await ask(api(), 'checkTime', { ...clock, _retryTimes: 2 })).ok
    },
  }
}

export default welcome
