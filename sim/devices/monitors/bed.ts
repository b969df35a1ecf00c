/*
 * Adds motors, sensor faults and a card to the common monitor. Phones press keys through `press`,
 * the motors keep their position in the bed's saved state, and changes of the work mode go out by
 * radio. Sensor and microphone faults are gathered in `sideStates`, which is both pushed to the
 * server and returned on request. The card reads angles through `inDegrees`, since the motors
 * count in tenths of a degree.
 */
import type { BedKey } from '../../../src/platform/kit/bedApi'
import type { BedState, BedTcpApi } from '../../../src/platform/kit/bedTcpApi'
import type { OwnCard } from '../card'
import type { Family, PhoneEnd, ServerOperation } from '../commands'
import type { Home } from '../device'
import { monitorCard } from './card'
import { monitors } from './commands'
import { Monitor } from './monitor'
import { HIGHEST, Motors, type MotorsState, newMotors } from './motors'
import type { MonitorState } from './state'

interface BedOwnState extends MonitorState {
  motors?: MotorsState
}

/** The motion bed: a monitor that also reports the state of its sensors, with motors for back and legs. */
export class Bed extends Monitor<BedOwnState> {
  readonly motors: Motors
  /**
   * Indexed by side. This isn't part of the state, so a newly constructed bed begins with both
   * microphones working.
   */
  private readonly deaf = [false, false]
  /** The phone on which a motor key is held down. */
  private holder: PhoneEnd | undefined

  constructor(home: Home, state: BedOwnState) {
    super(home, state)
    // A state without motors gets new ones. They are stored in the state itself, so that `Motors`
    // and the bed's state share one object.
    state.motors ??= newMotors()
    // The callback reads `this.motors`, which is assigned only after the constructor of `Motors`
    // returns, so `Motors` must not call it while it is being constructed.
    this.motors = new Motors(home.clock, state.motors, () =>
      this.radio.tell('registerWorkMode', [this.motors.workMode]),
    )
  }

  override wake() {
    super.wake()
    this.motors.wake()
  }

  press(key: BedKey, by: PhoneEnd) {
    this.motors.press(key)
    // Only a key with both a non-zero `keycode` and a non-zero `ctrlVal` makes its phone the
    // holder. Any other key clears the holder, whichever phone sent it.
    this.holder = key.keycode && key.ctrlVal ? by : undefined
  }

  /** When that phone disconnects the motors stop, since it can't stop them any more. */
  override forget(phone: PhoneEnd) {
    super.forget(phone)
    // Another phone may disconnect without interrupting the movement.
    if (phone !== this.holder) return
    this.holder = undefined
    this.motors.stop()
  }

  override pullPlug() {
    this.motors.stop()
    super.pullPlug()
  }

  protected override tellAsleep() {
    super.tellAsleep()
    this.motors.sleeperSleeps()
  }

  /** 0: no fault. */
  get sideStates(): BedState {
    // The flags are inverted: a plugged sensor gives 0 and an unplugged one 1. The microphones
    // below need no inversion, because `deaf` is already true for a fault.
    const [left, right] = this.state.sides.map(({ sensor }) => Number(!sensor))
    const [isLeftSnore, isRightSnore] = this.deaf.map(Number)
    return { isLeftSensor: left, isRightSensor: right, isLeftSnore, isRightSnore }
  }

  plugSensor(side: number, plugged: boolean) {
    this.state.sides[side].sensor = plugged
    this.tellSides()
  }

  /** Its microphone on this side is broken. */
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

/**
 * From tenths of a degree to whole degrees: 304 becomes 30.
 */
const inDegrees = (angle: number) => Math.round(angle / 10)

const shape = ({ motors }: Bed) => ({ back: inDegrees(motors.at('back')), legs: inDegrees(motors.at('legs')) })

function inWords(bed: Bed) {
  const { back, legs } = shape(bed)
  // The angles are rounded first, so a part raised by less than half a degree still counts as
  // flat.
  const stands = back || legs ? `back ${back}°, legs ${legs}°` : 'flat'
  return bed.motors.moving ? `${stands}, moving` : stands
}

export const bedCard = (bed: Bed): OwnCard => ({
  shape: () => shape(bed),
  // The monitor's state is empty while no side records; the filter then prevents a trailing comma.
  state: () => [inWords(bed), monitorCard(bed).state?.()].filter(Boolean).join(', '),
  controls: [
    ...(monitorCard(bed).controls ?? []),
    ...(['back', 'legs'] as const).map((part) => ({
      kind: 'slider' as const,
      name: `Raise the ${part} with its own remote control`,
      min: 0,
      max: inDegrees(HIGHEST[part]),
      unit: '°',
      value: () => inDegrees(bed.motors.at(part)),
      // The slider counts in degrees and the motors in tenths, so 30 on the slider moves the part
      // to 300.
      set: (degrees: number) => bed.motors.move(part, 10 * degrees),
    })),
    {
      kind: 'switch',
      name: 'Its motors are locked',
      value: () => bed.motors.workMode.lock,
      set: (locked) => bed.motors.lock(locked),
    },
    ...['Left', 'Right'].map((name, side) => ({
      kind: 'switch' as const,
      name: `${name} sensor`,
      value: () => bed.state.sides[side].sensor,
      set: (plugged: boolean) => bed.plugSensor(side, plugged),
    })),
  ],
})
