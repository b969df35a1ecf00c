import { byInternet } from '../../firmware/byInternet'
import { getDeviceConfig } from '../../kinds/registry'
import type { MakeControls } from '../controls'
import { alarmsOf } from './alarms'
import { clockOf } from './clock'
import { wifiLamp } from './lamp'
import { lightOf } from './light'
import { sleepAidOf } from './sleepAid'

/** Lamps on the device server. Those with a clock also have a speaker. */
const controls: MakeControls = (device) => {
  const lamp = wifiLamp(device)
  const { link } = lamp
  return {
    link,
    light: lightOf(lamp),
    sleepAid: sleepAidOf(lamp),
    alarms: alarmsOf(lamp),
    clock: getDeviceConfig(device.deviceType).clockScreen ? clockOf(lamp) : undefined,
    firmware: byInternet(link, device),
  }
}

export default controls
