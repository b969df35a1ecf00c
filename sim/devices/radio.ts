import type { FoundDevice } from '../../src/platform/kit/bluetoothApi'

/** Longer names are cut, so every device on the radio has one of this length. */
const ADVERTISED = 13

export interface RadioIdentity {
  deviceName: string
  deviceMac: string
}

/** A device's Bluetooth: what a phone nearby finds, and the one link that it holds. */
export class Radio {
  private down: (() => void) | undefined

  constructor(
    private readonly identity: RadioIdentity,
    private readonly state: { inRange: boolean; powered: boolean },
  ) {}

  get linked() {
    return !!this.down
  }

  /** What it tells everybody, unless a phone holds it already. */
  advertise(): FoundDevice | undefined {
    const { deviceName, deviceMac } = this.identity
    if (!this.state.powered || !this.state.inRange || this.linked) return undefined
    const advertisData = Array.from(deviceName.slice(0, ADVERTISED), (letter) => letter.charCodeAt(0))
    return { deviceId: deviceMac, name: deviceName, advertisData }
  }

  /** `down` tells the phone at the other end that the link is gone. */
  link(down: () => void) {
    this.down = down
  }

  drop() {
    const { down } = this
    this.down = undefined
    down?.()
  }
}
