import { Refused } from '../faults'
import type { Ground } from '../ground'
import { remember } from '../memory'
import { modelOf } from '../models'

/** A device of an account, as the server lists it. */
export interface HeldDevice {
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

export interface Holding {
  userId: number
  /** 0: whoever sleeps on the other side sees this user's data. */
  dataShareFlag: number
  device: HeldDevice
}

type Needed = 'deviceId' | 'deviceName' | 'deviceType' | 'deviceVersion'

const newDevice = (device: Partial<HeldDevice> & Pick<HeldDevice, Needed>): HeldDevice => ({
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

/** Who holds which device; two people may share a bed. */
export class HeldDevices {
  private readonly memory

  constructor({ memory }: Ground) {
    this.memory = remember(memory, 'held devices', () => ({ list: [] as Holding[] }))
  }

  /** Oldest first. */
  of = (userId: number) => this.memory.list.filter((held) => held.userId === userId).map(({ device }) => device)

  holdings = (deviceId: string) => this.memory.list.filter(({ device }) => device.deviceId === deviceId)

  onSide = (deviceId: string, side: number) => this.holdings(deviceId).find(({ device }) => device.leftRight === side)

  /** Two people may sleep in it until somebody has it alone. */
  isForTwo = (deviceId: string) =>
    this.holdings(deviceId).every(({ device }) => device.deviceSingleORDouble === 'double')

  /** Where in a bed for two this user sleeps. */
  bedOf = (userId: number) =>
    this.memory.list.find((held) => held.userId === userId && held.device.deviceSingleORDouble === 'double')

  /** Whose night it is that a monitor records on this side. */
  holder = (deviceId: string, side: number) => this.onSide(deviceId, side)?.userId

  /** The user's own part of a device. */
  own(userId: number, deviceId: string): Holding {
    const held = this.holdings(deviceId).find((held) => held.userId === userId)
    if (!held) throw new Refused(2025)
    return held
  }

  /** Takes the device, or one side of a bed for two, from whoever had it. */
  bind(userId: number, given: Parameters<typeof newDevice>[0]) {
    const device = newDevice(given)
    const { deviceId, deviceType, deviceSingleORDouble, leftRight } = device
    if (this.of(userId).some((other) => other.deviceType === deviceType)) throw new Refused(2015)
    for (const other of this.holdings(deviceId)) {
      if (deviceSingleORDouble === 'single' || other.device.leftRight === leftRight) this.drop(other)
    }
    this.memory.list.push({ userId, dataShareFlag: 0, device })
  }

  drop(held: Holding) {
    this.memory.list.splice(this.memory.list.indexOf(held), 1)
  }

  /** Some listen to one side at a time. */
  setSnoring(own: Holding, snoreFlag: number) {
    const { deviceId, deviceType } = own.device
    if (snoreFlag && modelOf(deviceType)?.oneSnorer) {
      for (const { device } of this.holdings(deviceId)) device.snoreFlag = 0
    }
    own.device.snoreFlag = snoreFlag
  }

  /** Devices on Wi-Fi tell their version by themselves, Bluetooth ones through the phone. */
  tellVersion(deviceId: string, deviceVersion: string) {
    for (const { device } of this.holdings(deviceId)) device.deviceVersion = deviceVersion
  }

  forget(userId: number) {
    this.memory.list = this.memory.list.filter((held) => held.userId !== userId)
  }
}
