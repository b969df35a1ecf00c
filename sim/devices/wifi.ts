import { env } from '../../src/platform/config'
import type { Clock } from '../clock'
import { Agenda, type Due } from './agenda'

const JOIN_TIME = 8000
const SERVER_TIME = 3000

export const WIFI = { idle: 0, joining: 1, joined: 2, failed: 3 }

type WifiEvent = 'network is joined' | 'server is reached'

export interface Network {
  ssid: string
  password: string
}

export interface WifiState {
  /** One of `WIFI`. */
  status: number
  /** The network that was set. Without one the device stays offline. */
  network?: Network
  server: { ip: string; port: number }
  /** Connected to the device server. */
  online: boolean
  due: Due<WifiEvent>[]
}

const home: Network = { ssid: 'Home', password: 'goodnight' }

/** The networks in range of every device. Tests may change them. */
export const homeNetworks = (): Network[] => [{ ...home }, { ssid: 'Guests', password: 'welcome1' }]

/** A device that was never set up. */
export const noWifi = (): WifiState => ({
  status: WIFI.idle,
  server: { ip: env.TCP_SERVER.OTHER.IP, port: env.TCP_SERVER.OTHER.PORT },
  online: false,
  due: [],
})

/** A device that is set up in the user's home. */
export const wifiAtHome = (): WifiState => ({
  ...noWifi(),
  status: WIFI.joined,
  network: { ...home },
  online: true,
})

interface Reached {
  networkJoined(): void
  onlineChanged(): void
}

/** A device's connection to Wi-Fi and to the device server. */
export class Wifi {
  private readonly agenda

  constructor(
    clock: Clock,
    private readonly state: WifiState,
    private readonly networks: readonly Network[],
    private readonly device: Reached,
  ) {
    this.agenda = new Agenda<WifiEvent>(clock, state.due, (event) =>
      event === 'network is joined' ? this.join() : this.setOnline(true),
    )
  }

  get online() {
    return this.state.online
  }

  get status() {
    return this.state.status
  }

  wake() {
    this.agenda.catchUp()
  }

  useServer(ip: string, port: number) {
    this.state.server = { ip, port }
  }

  useNetwork(network: Network) {
    this.state.network = network
    this.leave()
    this.start()
  }

  /** Connects after the power has come on, or with new settings. */
  start(joinsIn = JOIN_TIME) {
    if (!this.state.network) return
    this.state.status = WIFI.joining
    this.agenda.after(joinsIn, 'network is joined')
  }

  /** Resets the Wi-Fi to the factory settings. */
  forget() {
    this.leave()
    const { server } = noWifi()
    Object.assign(this.state, { server, network: undefined })
  }

  leave() {
    this.agenda.cancel('network is joined')
    this.agenda.cancel('server is reached')
    this.state.status = WIFI.idle
    this.setOnline(false)
  }

  private join() {
    const { network, server } = this.state
    const fits = this.networks.some(({ ssid, password }) => ssid === network?.ssid && password === network.password)
    this.state.status = fits ? WIFI.joined : WIFI.failed
    if (fits) this.device.networkJoined()
    const known = Object.values(env.TCP_SERVER).some(({ IP, PORT }) => IP === server.ip && PORT === Number(server.port))
    if (fits && known) this.agenda.after(SERVER_TIME, 'server is reached')
  }

  private setOnline(online: boolean) {
    if (this.state.online === online) return
    this.state.online = online
    this.device.onlineChanged()
  }
}
