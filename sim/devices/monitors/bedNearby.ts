import type { BedApi, BedMode } from '../../../src/platform/kit/bedApi'
import type { Registration, Removal } from '../../../src/platform/kit/tcpApi'
import type { Family } from '../commands'
import type { Bed } from './bed'
import { beddingModule } from './commands'

/** Here the bed's only event is a registration like those of other devices. */
export interface PlayedBedApi extends Omit<BedApi, '$event'> {
  registerWorkMode: Registration<BedMode>
  unregisterWorkMode: Removal
}

/** The operations and push messages of the motion bed over Bluetooth. */
export const bedsNearby: Family<Bed, PlayedBedApi> = {
  commands: {
    ...beddingModule.commands,
    getWorkMode: ({ motors }) => motors.workMode,
    telecontrol: (bed, { data }, by) => bed.press(data, by),
    getSnoreMeddle: () => ({ enable: true }),
  },
  registrations: { registerWorkMode: 'unregisterWorkMode' },
}
