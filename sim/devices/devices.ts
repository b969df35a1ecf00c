import { remember, type World } from '../world'
import { DeviceServer } from './deviceServer'
import { Monitor } from './monitor'
import { type Identity, type MonitorState, newMonitor } from './monitorState'

const identity = (deviceType: number, deviceId: string, deviceName: string, version: string): Identity => ({
  deviceType,
  deviceId,
  deviceName,
  version,
})

/** One device of each kind stands about, whether somebody has bound it or not. */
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
  private readonly states: MonitorState[]

  constructor(private readonly world: World) {
    const first = () => ({ monitors: newMonitors(world.clock.now()) })
    this.states = remember(world.memory, 'devices', first).monitors
    this.server = new DeviceServer(world, this.monitors)
    this.monitors.push(...this.states.map((state) => new Monitor(world.clock, this.server, state)))
    for (const monitor of this.monitors) monitor.wake()
  }

  /** Another device, for instance a second one of a kind. */
  add(state: MonitorState): Monitor {
    this.states.push(state)
    const monitor = new Monitor(this.world.clock, this.server, state)
    this.monitors.push(monitor)
    monitor.wake()
    return monitor
  }

  find(deviceName: string): Monitor {
    const device = this.monitors.find(({ state }) => state.deviceName === deviceName)
    if (!device) throw new Error(`there is no device ${deviceName}`)
    return device
  }
}
