import type { Ground } from '../ground'
import { remember } from '../memory'
import { identityOf, type Kind, type Model, modelOf, models } from '../models'
import { nameOf } from '../server/accounts'
import type { Server } from '../server/server'
import { deviceCard } from './card'
import type { Device, DeviceState } from './device'
import { DeviceServer } from './deviceServer'
import type { Monitor } from './monitors/monitor'
import { twinOf } from './twins'
import { homeNetworks, type Network } from './wifi'

/** All devices, and the device server through which phones reach those on Wi-Fi. */
export class Devices {
  readonly all: Device[] = []
  readonly server: DeviceServer
  private readonly memory

  constructor(private readonly world: Ground & { server: Server }) {
    this.memory = remember(world.memory, 'room', () => ({ networks: homeNetworks(), states: [] as DeviceState[] }))
    this.server = new DeviceServer(world, this.all)
    world.server.lamps.passOn = (deviceId) => this.passSettings(deviceId)
    for (const state of this.memory.states) this.place(state)
    // A new world has one device of each kind that has a twin, bound or not.
    if (!this.all.length) for (const [kind, { twin }] of Object.entries<Model>(models)) if (twin) this.add(kind as Kind)
  }

  /** The Wi-Fi networks at home. */
  get networks(): readonly Network[] {
    return this.memory.networks
  }

  /** Adds a device: a second one of a kind, or one of a kind without a twin. */
  add(kind: Kind): Device {
    const model: Model = models[kind]
    const count = this.all.filter(({ deviceType }) => deviceType === model.code).length
    const state = twinOf(model).first(identityOf(kind, count + 1), model, this.world.clock.now())
    this.memory.states.push(state)
    return this.place(state)
  }

  /** Adds a new device that is not set up yet. */
  unpack(kind: Kind): Device {
    const device = this.add(kind)
    device.wifi.forget()
    return device
  }

  /** Finds a device by its serial number. For devices other than monitors name the class: `find<Lamp>(…)`. */
  find<Played extends Device = Monitor>(deviceName: string): Played {
    const device = this.all.find(({ state }) => state.deviceName === deviceName)
    if (!device) throw new Error(`there is no device ${deviceName}`)
    return device as Played
  }

  /** `undefined` for an unknown device. */
  radio = (deviceName: string) => this.all.find(({ state }) => state.deviceName === deviceName)?.radio

  private passSettings(deviceId: string): boolean {
    const device = this.all.find((one) => one.deviceId === deviceId)
    if (!device?.online) return false
    device.takeSettings()
    return true
  }

  private ownersOf({ deviceId }: Device) {
    const { accounts, devices } = this.world.server
    return devices.bindings(deviceId).map(({ userId }) => nameOf(accounts.user(userId)))
  }

  private place(state: DeviceState): Device {
    const { play, card } = twinOf(modelOf(state.deviceType) as Model)
    const { clock, dialect, faults, things } = this.world
    const device = new play({ clock, dialect, server: this.server, networks: this.memory.networks }, state)
    this.all.push(device)
    faults.names.add(state.deviceName)
    things.push(deviceCard(device, () => this.ownersOf(device), card?.(device)))
    device.wake()
    return device
  }
}
