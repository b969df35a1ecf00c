import type { MakeControls } from '../../capabilities/controls'
import { byLocalNetwork } from '../../firmware/byLocalNetwork'

/** Former lamps, of which nothing is left to do but to bring them a firmware. Nobody keeps a link to them. */
const controls: MakeControls = (device) => ({
  link: { state: 'offline', connect: async () => false, end: () => {} },
  firmware: byLocalNetwork(device),
})

export default controls
