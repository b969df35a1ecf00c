/*
 * Welcomes a new lamp by telling it user and time, through `rv22607BleApi` for
 * `DEVICE_TYPE_VEY_RVB_7` and `rv22605Api` for other kinds.
 */
import { kit } from '../../../platform/kit/kit'
import { DEVICE_TYPE_VEY_RVB_7 } from '../../kinds/codes'
import { tellUserAndTime } from '../lampNearby'
import type { MakeWelcome } from '../welcome'

const welcome: MakeWelcome = (kind) => {
  const api = () => kit()[kind === DEVICE_TYPE_VEY_RVB_7 ? 'rv22607BleApi' : 'rv22605Api']
  return { api, hasAddress: true, introduce: () => tellUserAndTime(api()) }
}

export default welcome
