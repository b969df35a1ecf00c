/*
 * Greets a lamp through the kit's `ql438bBleApi`, looked up anew at each use, with user and time.
 */
import { kit } from '../../../platform/kit/kit'
import { tellUserAndTime } from '../shared/lampNearby'
import type { MakeWelcome } from '../welcome'

const welcome: MakeWelcome = () => {
  const api = () => kit().ql438bBleApi
  return { api, asksWho: 'getSystemInfo', hasAddress: true, introduce: () => tellUserAndTime(api()) }
}

export default welcome
