import type { BedApi, BedMode } from '../../../src/platform/kit/bedApi'
import type { Registration, Removal } from '../../../src/platform/kit/tcpApi'
import type { Family } from '../commands'
import type { Bed } from './bed'
import { beddingModule } from './commands'

/** Its one event stands among the kit's registrations here. */
export interface PlayedBedApi extends Omit<BedApi, '$event'> {
  registerWorkMode: Registration<BedMode>
  unregisterWorkMode: Removal
}

/** What the motion bed hears from a phone nearby, and tells it. */
export const bedsNearby: Family<Bed, PlayedBedApi> = {
  commands: {
    ...beddingModule.commands,
    getWorkMode: ({ motors }) => motors.workMode,
    telecontrol: (bed, { data }, by) => bed.press(data, by),
    getSnoreMeddle: () => ({ enable: true }),
  },
  registrations: { registerWorkMode: 'unregisterWorkMode' },
}
