import type { MakeControls } from '../../capabilities/controls'
import { passedOnOutcome } from '../../capabilities/outcome'
import { byInternet } from '../../firmware/byInternet'
import { familyConfig } from '../../kinds/registry'
import { serverDarkHours } from '../../protocols/serverDarkHours'
import { alarmsOf } from './alarms'
import { centreKeyOf } from './centreKey'
import { clockOf } from './clock'
import { wifiLamp } from './lamp'
import { lightOf } from './light'
import { nightLightOf } from './nightLight'
import { relaxOf } from './relax'
import { sleepAidOf } from './sleepAid'

declare module '../../kinds/deviceConfig' {
  interface Families {
    wifiLamps: OverDeviceServer<'QL461TcpApi'> & {
      /** The phone stores the last settings under this name. */
      storedAs: string
      clockScreen?: boolean
      speaker?: boolean
    }
  }
}

/** Lamps on Wi-Fi. Those with a clock also have a speaker. */
const controls: MakeControls = (device) => {
  const lamp = wifiLamp(device)
  const { link } = lamp
  return {
    link,
    /** The light tab would switch on another light, which ends a ringing alarm, the sleep aid or an exercise. */
    get opensAt() {
      const { sleepAid, relax, wakes } = lamp.state.confirmed
      if (wakes.on) return 'alarms'
      if (relax.on) return 'relax'
      return sleepAid.light || sleepAid.music ? 'sleepAid' : 'light'
    },
    ready: lamp.state.ready,
    preview: lamp.state.preview,
    light: lightOf(lamp),
    sleepAid: sleepAidOf(lamp),
    relax: relaxOf(lamp),
    alarms: alarmsOf(lamp),
    nightLight: nightLightOf(lamp),
    centreKey: centreKeyOf(lamp),
    ...(familyConfig('wifiLamps', device.deviceType).clockScreen && {
      clock: clockOf(lamp),
      darkHours: serverDarkHours(device, passedOnOutcome),
    }),
    firmware: byInternet(link, device),
  }
}

export default controls
