import { kit } from '../../../platform/kit/kit'
import { DEVICE_TYPE_QL461, DEVICE_TYPE_QL461E } from '../../kinds/codes'
import { byBluetooth } from '../../newcomers/byBluetooth'
import { byOwnNetwork } from '../../newcomers/byOwnNetwork'
import type { MakeWelcome } from '../welcome'

const PORT = 65533

/** All of them open a network of their own; one also hears over Bluetooth. */
const welcome: MakeWelcome = (kind) => {
  const api = () => kit().ql461eBleApi
  return {
    api,
    setUp: kind === DEVICE_TYPE_QL461E ? (device) => byBluetooth(device, api) : undefined,
    // There each of them answers to the name of the first.
    ownNetwork: byOwnNetwork(DEVICE_TYPE_QL461, PORT, (socket) => new (kit().QL461TcpApi)(socket, kind)),
  }
}

export default welcome
