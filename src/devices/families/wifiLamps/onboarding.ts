import { kit } from '../../../platform/kit/kit'
import { DEVICE_TYPE_QL461, DEVICE_TYPE_QL461E } from '../../kinds/codes'
import { byBluetooth } from '../../onboarding/byBluetooth'
import { byOwnNetwork } from '../../onboarding/byOwnNetwork'
import type { MakeOnboarding, Onboarding } from '../../onboarding/onboarding'

const PORT = 65533

const api = () => kit().ql461eBleApi
/** The server wants such a lamp to be bound like a bed for one. */
const overBluetooth: Partial<Onboarding> = {
  api,
  setUp: (device) =>
    byBluetooth({ ...device, deviceSingleORDouble: 'single', leftRight: 0 }, api, { reportsStatus: true }),
}

/** All of these lamps are set up in their own network, one also over Bluetooth. */
const onboarding: MakeOnboarding = (kind) => ({
  ...(kind === DEVICE_TYPE_QL461E && overBluetooth),
  // In its own network each of them uses the code of the first kind.
  ownNetwork: byOwnNetwork(DEVICE_TYPE_QL461, PORT, (socket) => new (kit().QL461TcpApi)(socket)),
})

export default onboarding
