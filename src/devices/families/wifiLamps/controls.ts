import { byInternet } from '../../firmware/byInternet'
import type { MakeControls } from '../controls'
import { wifiLamp } from './lamp'
import { lightOf } from './light'
import { sleepAidOf } from './sleepAid'

/** Lamps on the device server. Those with a clock also have a speaker. */
const controls: MakeControls = (device) => {
  const lamp = wifiLamp(device)
  const { link } = lamp
  return { link, light: lightOf(lamp), sleepAid: sleepAidOf(lamp), firmware: byInternet(link, device) }
}

export default controls
