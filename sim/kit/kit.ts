import type { AromaLightApi } from '../../src/platform/kit/aromaLightApi'
import type { ClipOnApi, K650t2Api, W540aApi } from '../../src/platform/kit/bluetoothMonitors'
import type { AromaClockApi, ClockNearbyApi } from '../../src/platform/kit/clockApi'
import type { Kit } from '../../src/platform/kit/kit'
import type { MusicLampApi } from '../../src/platform/kit/musicLampApi'
import type { SocketClient } from '../../src/platform/kit/sockets'
import { nearby, wifiSetup } from '../devices/bluetoothCommands'

import { aromaLights } from '../devices/lamps/aromaCommands'
import type { AromaLight } from '../devices/lamps/aromaLight'
import { encoders } from '../devices/lamps/blocks'
import { aromaClocks, clocksNearby, clocksOnWifi } from '../devices/lamps/clockCommands'
import type { ClockLamp } from '../devices/lamps/clockLamp'
import { musicLamps } from '../devices/lamps/musicCommands'
import type { MusicLamp } from '../devices/lamps/musicLamp'
import { wifiLamps } from '../devices/lamps/wifiCommands'

import { beds } from '../devices/monitors/bed'

import { beddingModule, monitors } from '../devices/monitors/commands'
import type { Keeper } from '../devices/monitors/keeper'
import { keepers } from '../devices/monitors/keeperCommands'
import { musicPillows } from '../devices/monitors/musicPillow'
import { type BluetoothObject, DEVICE_TYPE } from '../models'
import { askingApi } from './asking'
import { bedApi } from './bed'
import { bluetoothApi } from './bluetooth'
import { homeNetwork } from './homeNetwork'
import { withOwnNetwork } from './ownNetwork'
import { BLE_RET, type Connected, type Held, KitPage } from './page'
import { phoneWifi } from './phoneWifi'
import { pushApi } from './push'
import { login, lookUp, PhoneSocket } from './sockets'
import { strict } from './strict'
import { tcpApi } from './tcpApi'
import { withWholeFile } from './wholeFile'

/** The device kit, page by page. */
export interface KitObjects {
  /** The kit of the page that is open. */
  readonly page: Kit
  /** A new page gets a kit of its own; sockets and listeners of the earlier page end. */
  openPage(): Kit
  /** What that page still holds: sockets, links, searches, listeners. */
  held(): Held
}

const all = (monitor: Keeper, record: { startTime: number; endTime: number }) =>
  keepers.handOver(monitor, record, false)
const unmarked = (monitor: Keeper, record: { startTime: number; endTime: number }) =>
  keepers.handOver(monitor, record, true)

/** What a message holds stands in it openly here. */
const asItIs = (message: unknown) => message

function aromaClock(page: KitPage): AromaClockApi {
  const api = bluetoothApi<ClockLamp, AromaClockApi>(page, 'rv22607BleApi', aromaClocks)
  const more = [pushApi(page, 'rv22607BleApi'), askingApi(page, 'rv22607BleApi', api.connectDevice)] as const
  return Object.assign(api, ...more, { fillWithResponseAndPostData: asItIs })
}

const clipOn = (page: KitPage, name: BluetoothObject) =>
  withWholeFile(bluetoothApi<Keeper, ClipOnApi>(page, name, keepers.clipOn, { downloadHistoryData: all }))

function kitOf(page: KitPage): Kit {
  /** A class of the kit, whose objects this function makes. */
  const made = <Api extends object>(make: (socket: SocketClient, kind?: number) => Api) =>
    new Proxy(Object as unknown as new (socket: SocketClient, kind?: number) => Api, {
      construct: (_, [socket, kind]) => make(socket, kind),
    })
  page.offers('socketClient', ['open'])
  page.offers('socketClientApi2', ['getIP'])
  page.offers('tallorCommonWAN', ['loginByUser'])
  const home = homeNetwork(page)
  const kit: Kit = {
    tallorTcpNative: home.search,
    TallorCommonLan: made(home.login),
    AromaLanApi: made(home.lamp),
    DEVICE_TYPE,
    BLE_RET,
    bufUtil: { ab2str: (bytes) => String.fromCharCode(...Array.from(bytes)) },
    tallorBleNative: { getSystemInfoSync: () => ({ platform: Number(page.world.phone.system === 'IOS') }) },
    tallorNetNative: phoneWifi(page),
    setLogConfig: () => undefined,
    log: { l: () => undefined, i: () => undefined, w: () => undefined, e: () => undefined },
    pillowBleApi: bluetoothApi(page, 'pillowBleApi', nearby),
    ql438bBleApi: Object.assign(
      bluetoothApi<MusicLamp, MusicLampApi>(page, 'ql438bBleApi', musicLamps),
      pushApi(page, 'ql438bBleApi'),
      encoders,
      { fillWithResponseAndPostData: asItIs },
    ),
    rv22605Api: Object.assign(
      bluetoothApi<AromaLight, AromaLightApi>(page, 'rv22605Api', aromaLights),
      pushApi(page, 'rv22605Api'),
      encoders,
      { fillWithResponseAndPostData: asItIs },
    ),
    rv22607BleApi: aromaClock(page),
    td640bBleApi: Object.assign(bluetoothApi<ClockLamp, ClockNearbyApi>(page, 'td640bBleApi', clocksNearby), {
      fillWithResponseAndPostData: asItIs,
    }),
    td650wApi: bluetoothApi(page, 'td650wApi', wifiSetup),
    r600BleApi: bluetoothApi(page, 'r600BleApi', wifiSetup),
    r645wBleApi: bluetoothApi(page, 'r645wBleApi', beddingModule),
    k650tvs3BleApi: bluetoothApi(page, 'k650tvs3BleApi', wifiSetup),
    ql461eBleApi: bluetoothApi(page, 'ql461eBleApi', wifiSetup),
    fjr350BleApi: bedApi(page),
    g730BleApi: clipOn(page, 'g730BleApi'),
    g730tBleApi: clipOn(page, 'g730tBleApi'),
    w540aBleApi: bluetoothApi<Keeper, W540aApi>(page, 'w540aBleApi', keepers.pillow, { downloadW540aHistoryData: all }),
    k650t2BleApi: bluetoothApi<Keeper, K650t2Api>(page, 'k650t2BleApi', keepers.pillow, {
      downloadK650t2HistoryData: all,
    }),
    km350BleApi: bluetoothApi(page, 'km350BleApi', keepers.markingPillow, { downloadNewPillowHistoryData: unmarked }),
    w318tBleApi: bluetoothApi(page, 'w318tBleApi', keepers.markingPillow, { downloadNewPillowHistoryData: unmarked }),
    w672mBleApi: bluetoothApi(page, 'w672mBleApi', musicPillows, { downloadNewPillowHistoryData: unmarked }),
    SocketClient: class extends PhoneSocket {
      constructor(ip?: string, port?: number) {
        super(page, ip, port)
      }
    },
    tcpCommonApi2: { SocketClientApi2: made((socket) => lookUp(page, socket)) },
    TallorCommonWAN: made((socket) => login(page, socket)),
    R600TcpApi: made(tcpApi(page, 'R600TcpApi', monitors)),
    R645WTcpApi: made(tcpApi(page, 'R645WTcpApi', monitors)),
    Fjr350TcpApi: made(tcpApi(page, 'Fjr350TcpApi', beds)),
    K650TVSTcpApi: made(withOwnNetwork(page, 'K650TVSTcpApi', tcpApi(page, 'K650TVSTcpApi', monitors))),
    TD650WTcpApi: made(tcpApi(page, 'TD650WTcpApi', clocksOnWifi)),
    QL461TcpApi: made(withOwnNetwork(page, 'QL461TcpApi', tcpApi(page, 'QL461TcpApi', wifiLamps))),
  }
  return strict(kit, 'tallorbase', page.world.errors)
}

export function simulatedKit(world: Connected): KitObjects {
  let page = new KitPage(world)
  let kit = kitOf(page)
  world.phone.onChange(({ bluetooth, network }) => {
    if (bluetooth !== undefined) page.bluetoothChanged(bluetooth)
    if (network !== undefined) page.networkChanged(network > 0)
  })
  return {
    get page() {
      return kit
    },
    openPage() {
      page.close()
      page = new KitPage(world)
      kit = kitOf(page)
      return kit
    },
    held: () => page.held(),
  }
}
