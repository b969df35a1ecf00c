import type { Ground } from '../ground'
import { remember } from '../memory'
import type { Server } from '../server/server'
import { DeviceServer } from './deviceServer'
import { Monitor } from './monitor'
import { type MonitorState, newMonitor } from './monitorState'
import { monitorThing } from './monitorThing'
import { homeNetworks } from './wifi'
import type { Identity } from './wifiDevice'

const identity = (deviceType: number, deviceId: string, deviceName: string, version: string): Identity => ({
  deviceType,
  deviceId,
  deviceName,
  deviceMac: `A4:C1:38:00:00:${deviceId.slice(0, 2)}`,
  version,
})

/** One monitor of each kind stands about, whether somebody has bound it or not. */
const newMonitors = (now: number) => [
  newMonitor(identity(38, '38000001', 'R600000000038', '1.50'), 2, now),
  newMonitor(identity(52, '52000001', 'R645W00000052', '1.10'), 2, now),
  newMonitor(identity(37, '37000001', 'K65TVS00000037', '1.03'), 1, now),
  newMonitor(identity(20489, '89000001', 'KTV3000000089', '1.20'), 1, now),
]

/** All devices, and the server on the internet that leads phones to those on Wi-Fi. */
export class Devices {
  readonly monitors: Monitor[] = []
  readonly server: DeviceServer
  private readonly memory

  constructor(private readonly world: Ground & { server: Server }) {
    this.memory = remember(world.memory, 'devices', () => ({
      networks: homeNetworks(),
      monitors: newMonitors(world.clock.now()),
    }))
    this.server = new DeviceServer(world, this.monitors)
    for (const state of this.memory.monitors) this.place(state)
  }

  /** Another device, for instance a second one of a kind. */
  add(state: MonitorState): Monitor {
    this.memory.monitors.push(state)
    return this.place(state)
  }

  find(deviceName: string): Monitor {
    const device = this.monitors.find(({ state }) => state.deviceName === deviceName)
    if (!device) throw new Error(`there is no device ${deviceName}`)
    return device
  }

  /** Nothing for a device that isn't here. */
  radio = (deviceName: string) => this.monitors.find(({ state }) => state.deviceName === deviceName)?.radio

  private place(state: MonitorState): Monitor {
    const monitor = new Monitor(this.world.clock, this.server, state, this.memory.networks)
    this.monitors.push(monitor)
    this.world.things.push(monitorThing(monitor))
    monitor.wake()
    return monitor
  }
}
