import type { FoundDevice } from '../../src/platform/kit/bluetoothApi'
import { type Identity, modelOf } from '../models'
import type { PhoneEnd } from './commands'

/** The length of an advertised name, in bytes. Longer names are cut. */
const NAME_LENGTH = 13

/** A phone of another user that is connected to the device. */
const anotherPhone: PhoneEnd = { hear() {}, down() {} }

/** A device's Bluetooth: what it advertises, and its connection to one phone. */
export class Radio {
  private phone: PhoneEnd | undefined

  constructor(
    private readonly identity: Identity,
    /** Whether phones can reach the device now. */
    private readonly isOnAir: () => boolean,
    /** Called when a phone has disconnected, to stop what it had started. */
    private readonly forget: (phone: PhoneEnd) => void,
  ) {}

  get linked() {
    return !!this.phone
  }

  /** What phones find when they scan. Nothing while a phone is connected. */
  advertise(): FoundDevice | undefined {
    if (!this.isOnAir() || this.linked) return undefined
    const { deviceName, deviceMac, deviceType } = this.identity
    const { radioName } = modelOf(deviceType) ?? {}
    const advertisData = radioName
      ? deviceMac.split(':').map((byte) => Number.parseInt(byte, 16))
      : Array.from(deviceName.slice(0, NAME_LENGTH), (letter) => letter.charCodeAt(0))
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
