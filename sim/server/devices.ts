import { Refused } from '../faults'
import type { Ground } from '../ground'
import { remember } from '../memory'
import { modelOf } from '../models'

/** A device of an account, as the server lists it. */
export interface BoundDevice {
  deviceId: string
  /** The serial number. */
  deviceName: string
  deviceType: number
  deviceVersion: string
  /** "2025-01-20 10:00:00", in the time of the phone. */
  createTime: string
  /** The user's side of the bed: 0 left, 1 right. */
  leftRight: number
  snoreFlag: number
  snInterveneLevel: number
  wifiName: string
  macAddr: string
  bedType: number
  deviceSingleORDouble: 'single' | 'double'
  ext: string
}

interface Binding {
  userId: number
  /** 0: the user of the other side may see this user's data. */
  dataShareFlag: number
  device: BoundDevice
}

type Needed = 'deviceId' | 'deviceName' | 'deviceType' | 'deviceVersion'

const newDevice = (device: Partial<BoundDevice> & Pick<BoundDevice, Needed>): BoundDevice => ({
  createTime: '2025-01-20 10:00:00',
  leftRight: 0,
  snoreFlag: 0,
  snInterveneLevel: 1,
  wifiName: 'Home',
  macAddr: '',
  bedType: 1,
  deviceSingleORDouble: 'single',
  ext: '',
  ...device,
})

/** Which device is bound to which user. A bed can have two users. */
export class BoundDevices {
  private readonly memory

  constructor({ memory }: Ground) {
    this.memory = remember(memory, 'held devices', () => ({ list: [] as Binding[] }))
  }

  /** The devices of a user, oldest first. */
  of = (userId: number) => this.memory.list.filter((held) => held.userId === userId).map(({ device }) => device)

  bindings = (deviceId: string) => this.memory.list.filter(({ device }) => device.deviceId === deviceId)

  onSide = (deviceId: string, side: number) => this.bindings(deviceId).find(({ device }) => device.leftRight === side)

  /** Whether the bed can have two users. It can't if one user has bound it as a bed for one. */
  isForTwo = (deviceId: string) =>
    this.bindings(deviceId).every(({ device }) => device.deviceSingleORDouble === 'double')

  /** The user's side of a bed for two. */
  bedOf = (userId: number) =>
    this.memory.list.find((held) => held.userId === userId && held.device.deviceSingleORDouble === 'double')

  /** The id of the user whose nights are recorded on this side. */
  userOn = (deviceId: string, side: number) => this.onSide(deviceId, side)?.userId

  /** The user's binding of a device. Refuses when there is none. */
  own(userId: number, deviceId: string): Binding {
    const held = this.bindings(deviceId).find((held) => held.userId === userId)
    if (!held) throw new Refused(2025)
    return held
  }

  /** Binds a device, or one side of a bed for two. The earlier user loses it. */
  bind(userId: number, given: Parameters<typeof newDevice>[0]) {
    const device = newDevice(given)
    const { deviceId, deviceType, deviceSingleORDouble, leftRight } = device
    if (this.of(userId).some((other) => other.deviceType === deviceType)) throw new Refused(2015)
    for (const other of this.bindings(deviceId)) {
      if (deviceSingleORDouble === 'single' || other.device.leftRight === leftRight) this.drop(other)
    }
    this.memory.list.push({ userId, dataShareFlag: 0, device })
  }

  drop(held: Binding) {
    this.memory.list.splice(this.memory.list.indexOf(held), 1)
  }

  /** Some monitors detect the snoring of only one side at a time. */
  setSnoring(own: Binding, snoreFlag: number) {
    const { deviceId, deviceType } = own.device
    if (snoreFlag && modelOf(deviceType)?.oneSnorer) {
      for (const { device } of this.bindings(deviceId)) device.snoreFlag = 0
    }
    own.device.snoreFlag = snoreFlag
  }

  /** Wi-Fi devices report their version themselves. For Bluetooth devices the phone does it. */
  tellVersion(deviceId: string, deviceVersion: string) {
    for (const { device } of this.bindings(deviceId)) device.deviceVersion = deviceVersion
  }

  forget(userId: number) {
    this.memory.list = this.memory.list.filter((held) => held.userId !== userId)
  }
}
