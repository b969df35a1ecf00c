/*
 * Handles a lamp whose only state beyond that of a general device is the id of its last user,
 * which `userInfo` writes and `reset` sets back to 0.
 */
import type { AromaLightApi } from '../../../src/platform/kit/lampsNearby'
import type { Identity, Model } from '../../models'
import { firmwareInPieces, nearby } from '../bluetoothCommands'
import type { Family } from '../commands'
import { Device, type DeviceState, newDevice } from '../device'

export interface AromaLampState extends DeviceState {
  /** Who has used it last; 0 as it comes from the maker. */
  userId: number
}

export const newAromaLamp = (identity: Identity, model: Model): AromaLampState => ({
  ...newDevice(identity, model),
  userId: 0,
})

export class AromaLamp extends Device<AromaLampState> {
  reset() {
    this.state.userId = 0
    // Waits 100 ms on the home's clock, so that the command which asked for the reset can finish
    // before the connection goes.
    this.home.clock.setTimeout(() => this.radio.drop(), 100)
  }
}

export const aromaLamps: Family<AromaLamp, AromaLightApi> = {
  commands: {
    ...nearby.commands,
    ...firmwareInPieces,
    userInfo(lamp, { userId }) {
      lamp.state.userId = userId
    },
    checkTime: () => {},
    retSystemInfo: (lamp) => lamp.reset(),
  },
  registrations: {},
}
