/*
 * Puts together the controls of the aroma lamp with a clock. `clockNearby` supplies the link, the
 * lamp and the basic controls; the parts added here share that one link and the settings
 * remembered in `last`. The sleep aid also gets a function that can bring back the scent.
 */
import type { AromaClockApi } from '../../../platform/kit/clockApi'
import { aromaClock as readers } from '../../../platform/kit/clockApi'
import { kit } from '../../../platform/kit/kit'
import { isIOS } from '../../../platform/launch'
import type { MakeControls } from '../../capabilities/controls'
import { byPhone } from '../../firmware/byPhone'
import { lampFirmware } from '../../firmware/lampFirmware'
import { sendOnRequest } from '../../firmware/sendOnRequest'
import { sleepMusicOf } from '../../music/deviceMusic'
import { tabInUse } from '../../protocols/clockLamps/lamp'
import { clockNearby } from '../../protocols/clockLamps/nearby'
import { defaultSettings } from '../../protocols/clockLamps/settings'
import { sleepAidOf } from '../../protocols/clockLamps/sleepAid'
import { lastSettings } from '../../protocols/lastSettings'
import { aromaOf, aromaTimersOf } from './aroma'
import { centreKeyOf } from './centreKey'

/**
 * Merged into the interface declared elsewhere, which makes `aromaClocks` a known family for the
 * type checker.
 */
declare module '../../kinds/deviceConfig' {
  interface Families {
    aromaClocks: OverBluetooth
  }
}

const LOUDEST = 21

/**
 * The later fields win over `defaultSettings`. Rate 1 is moderate in the numbers of this family,
 * and `operation` 0 means that the scent was off.
 */
const settings = { ...defaultSettings, sleepAidDuration: 30, rate: 1, operation: 0, syncPhoneTime: 1 }

/** The aroma lamp with a clock. */
const controls: MakeControls = (device) => {
  // A function, so that the kit is looked up at each use and not while the controls are being
  // made.
  const api = () => kit().rv22607BleApi
  const last = lastSettings(device, 'rv22607', settings)
  const { link, lamp, controls } = clockNearby<AromaClockApi>(device, api, readers, last)
  const aroma = aromaOf(link, last, lamp)
  // Leaves the scent alone if it was off last time or is on already. Someone who has switched it
  // off doesn't get it back with the sleep aid.
  const startScentAgain = () => last.settings.operation && !aroma.state.on && aroma.set({ on: true })
  return {
    ...controls,
    // A getter, because the answer depends on what the lamp is doing when it is read.
    get opensAt() {
      return tabInUse(lamp)
    },
    light: Object.assign(controls.light, { presetsToggle: true as const }),
    sleepAid: sleepAidOf(lamp, { loudest: LOUDEST, albums: sleepMusicOf(device.deviceType) }, startScentAgain),
    aroma,
    aromaTimers: aromaTimersOf(link, lamp),
    centreKey: centreKeyOf(link, lamp),
    firmware: isIOS
      ? byPhone(link, device, sendOnRequest(api, device))
      : lampFirmware(link, () => kit().rv22607Api, device),
    reset: async (isInTime) => (await link.askNow('retSystemInfo', { isInTime })).ok,
  }
}

export default controls
