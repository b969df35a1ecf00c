/*
 * Gives the clock's onboarding its Bluetooth API, a pause of 12 seconds after binding and 60
 * seconds to come online.
 */
import { kit } from '../../../platform/kit/kit'
import { byBluetooth } from '../../onboarding/byBluetooth'
import type { MakeOnboarding } from '../../onboarding/onboarding'

/** The clock gets its Wi-Fi settings over Bluetooth. */
const onboarding: MakeOnboarding = () => {
  const api = () => kit().td650wApi
  return { api, pauseAfterBinding: 12_000, setUp: (device) => byBluetooth(device, api, { onlineWithin: 60_000 }) }
}

export default onboarding
