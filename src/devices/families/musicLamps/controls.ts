import { lampFirmware } from '../../firmware/lampFirmware'
import type { MakeControls } from '../controls'
import { alarmsOf } from './alarms'
import { gestureOf } from './gestures'
import { musicLamp } from './lamp'
import { lightOf } from './light'
import { nightLightOf } from './nightLight'
import { helpsSleep, sleepAidOf } from './sleepAid'

/** Lamps nearby that play music and see hands above them. */
const controls: MakeControls = (device) => {
  const lamp = musicLamp(device)
  const { link, api } = lamp
  return {
    link,
    /** Whoever is falling asleep with it doesn't want other light. */
    get opensAt() {
      return helpsSleep(lamp) ? 'sleepAid' : 'light'
    },
    ready: lamp.ready,
    light: lightOf(lamp),
    sleepAid: sleepAidOf(lamp),
    alarms: alarmsOf(lamp),
    nightLight: nightLightOf(lamp),
    gestures: { wave: gestureOf(lamp, 'wave'), hover: gestureOf(lamp, 'hover') },
    firmware: lampFirmware(link, api, device),
  }
}

export default controls
