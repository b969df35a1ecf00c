import { kit } from '../../../platform/kit/kit'
import { byBluetooth } from '../../newcomers/byBluetooth'
import type { MakeWelcome } from '../welcome'

/** It is told over Bluetooth which network is its home. */
const welcome: MakeWelcome = () => {
  const api = () => kit().td650wApi
  return { api, settlesIn: 12_000, setUp: (device) => byBluetooth(device, api, { comesIn: 60_000 }) }
}

export default welcome
