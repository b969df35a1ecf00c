import type { FoundDevice } from '../../src/platform/kit/bluetoothApi'
import { type Identity, modelOf } from '../models'
import type { PhoneEnd } from './commands'

/** Longer names are cut, so every device on the radio has one of this length. */
const ADVERTISED = 13

/** Somebody else's, who was there first. */
const anotherPhone: PhoneEnd = { hear() {}, down() {} }

/** A device's Bluetooth: what a phone nearby finds, and the one link that it holds. */
export class Radio {
  private phone: PhoneEnd | undefined

  constructor(
    private readonly identity: Identity,
    /** Whether a phone could speak to it now. */
    private readonly isOnAir: () => boolean,
    /** A phone is gone, and with it what it wanted to hear. */
    private readonly forget: (phone: PhoneEnd) => void,
  ) {}

  get linked() {
    return !!this.phone
  }

  /** What it tells everybody, unless a phone holds it already. */
  advertise(): FoundDevice | undefined {
    if (!this.isOnAir() || this.linked) return undefined
    const { deviceName, deviceMac, deviceType } = this.identity
    const { radioName } = modelOf(deviceType) ?? {}
    const advertisData = radioName
      ? deviceMac.split(':').map((byte) => Number.parseInt(byte, 16))
      : Array.from(deviceName.slice(0, ADVERTISED), (letter) => letter.charCodeAt(0))
    return { deviceId: deviceMac, name: radioName ?? deviceName, advertisData }
  }

  link(phone: PhoneEnd) {
    this.phone = phone
  }

  tell(name: string, push: unknown[]) {
    this.phone?.hear(name, push)
  }

  get heldElsewhere() {
    return this.phone === anotherPhone
  }

  holdElsewhere(held: boolean) {
    this.drop()
    if (held) this.link(anotherPhone)
  }

  drop() {
    const { phone } = this
    this.phone = undefined
    if (!phone) return
    this.forget(phone)
    phone.down()
  }
}
