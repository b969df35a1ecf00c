/*
 * Holds the device that the phone is connected to over Bluetooth and tells listeners when that
 * connection begins or ends.
 */
import type { PhoneEnd } from '../devices/commands'
import type { Device } from '../devices/device'
import type { Listeners } from '../listeners'

/** The phone's end of a Bluetooth connection to one device. */
export class Link {
  device: Device | undefined
  readonly phone: PhoneEnd

  constructor(
    readonly changes: Listeners<[address: string, connected: boolean]>,
    hear: PhoneEnd['hear'],
  ) {
    this.phone = { hear, down: () => this.down() }
  }

  open(device: Device) {
    this.device = device
    device.radio.link(this.phone)
    this.changes.tell(device.state.deviceMac, true)
  }

  close = () => this.device?.radio.drop()

  private down() {
    // The address has to be read before the device is cleared, or the listeners would hear an
    // empty one.
    const address = this.device?.state.deviceMac ?? ''
    this.device = undefined
    this.changes.tell(address, false)
  }
}
