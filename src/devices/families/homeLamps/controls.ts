import type { MakeControls } from '../../capabilities/controls'
import { byLocalNetwork } from '../../firmware/byLocalNetwork'

declare module '../../kinds/deviceConfig' {
  interface Families {
    /** The phone reaches it in the home network, and only for an update. */
    homeLamps: object
  }
}

/** Older lamps, which the app can only upgrade. It connects to them only for that. */
const controls: MakeControls = (device) => ({
  link: { state: 'offline', connect: async () => false, end: () => {} },
  firmware: byLocalNetwork(device),
})

export default controls
