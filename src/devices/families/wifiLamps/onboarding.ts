import { kit } from '../../../platform/kit/kit'
import { DEVICE_TYPE_QL461, DEVICE_TYPE_QL461E } from '../../kinds/codes'
import { byBluetooth } from '../../onboarding/byBluetooth'
import { byOwnNetwork } from '../../onboarding/byOwnNetwork'
import type { MakeOnboarding, Onboarding } from '../../onboarding/onboarding'

const PORT = 65533

const api = () => kit().ql461eBleApi
/** To the server it is then a bed for one. */
const overBluetooth: Partial<Onboarding> = {
  api,
  setUp: (device) =>
    byBluetooth({ ...device, deviceSingleORDouble: 'single', leftRight: 0 }, api, { reportsStatus: true }),
}

/** All of them open a network of their own; one also hears over Bluetooth. */
const onboarding: MakeOnboarding = (kind) => ({
  ...(kind === DEVICE_TYPE_QL461E && overBluetooth),
  // There each of them answers to the name of the first.
  ownNetwork: byOwnNetwork(DEVICE_TYPE_QL461, PORT, (socket) => new (kit().QL461TcpApi)(socket)),
})

export default onboarding
