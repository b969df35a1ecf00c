import type { BedState, BedTcpApi } from '../../../src/platform/kit/bedTcpApi'
import type { Family, ServerOperation } from '../commands'
import type { InHand } from '../hand'
import { monitors } from './commands'
import { monitorInHand } from './hand'
import { Monitor } from './monitor'

/** The motion bed, as a monitor: it also tells how its sensors are. */
export class Bed extends Monitor {
  private readonly deaf = [false, false]

  /** 0 where all is well. */
  get sideStates(): BedState {
    const [left, right] = this.state.sides.map(({ sensor }) => Number(!sensor))
    const [isLeftSnore, isRightSnore] = this.deaf.map(Number)
    return { isLeftSensor: left, isRightSensor: right, isLeftSnore, isRightSnore }
  }

  plugSensor(side: number, plugged: boolean) {
    this.state.sides[side].sensor = plugged
    this.tellSides()
  }

  /** It hears no snoring on this side. */
  deafen(side: number, deaf: boolean) {
    this.deaf[side] = deaf
    this.tellSides()
  }

  private tellSides() {
    this.home.server.push(this, 'registeSensorInterventionCallback', this.sideStates)
  }
}

export const beds: Family<Bed, BedTcpApi, ServerOperation> = {
  commands: { ...monitors.commands, getsnoreIntervention: (bed) => bed.sideStates },
  registrations: { ...monitors.registrations, registeSensorInterventionCallback: null },
}

export const bedInHand = (bed: Bed): InHand => ({
  ...monitorInHand(bed),
  controls: [
    ...(monitorInHand(bed).controls ?? []),
    ...['Left', 'Right'].map((name, side) => ({
      kind: 'switch' as const,
      name: `${name} sensor`,
      value: () => bed.state.sides[side].sensor,
      set: (plugged: boolean) => bed.plugSensor(side, plugged),
    })),
  ],
})
