/*
 * Builds the device kit that a page sees and replaces it when another page opens. `kitOf` joins
 * ready objects for Bluetooth, the phone's Wi-Fi and the search with classes for sockets and what
 * runs over them. Both kinds go through `offered`, which holds them to the members in its table.
 * Calls, links and listeners belong to one `KitPage`, while the `world` with its devices, phone
 * and faults is shared and outlives the page.
 */
import type { AromaLightApi } from '../../src/platform/kit/aromaLightApi'
import type { ClipOnApi, HealthPillowApi, K650t2Api, W540aApi } from '../../src/platform/kit/bluetoothMonitors'
import type { AromaClockApi, ClockNearbyApi } from '../../src/platform/kit/clockApi'
import type { FirmwareApi } from '../../src/platform/kit/firmware'
import type { Kit } from '../../src/platform/kit/kit'
import type { LampFirmwareApi } from '../../src/platform/kit/lampsNearby'
import type { MusicLampApi } from '../../src/platform/kit/musicLampApi'
import { firmwareInPieces, wifiSetup } from '../devices/bluetoothCommands'

import { aromaLights } from '../devices/lamps/aromaCommands'
import type { AromaLight } from '../devices/lamps/aromaLight'
import { encoders } from '../devices/lamps/blocks'
import { aromaClocks, clocksNearby, clocksOnWifi } from '../devices/lamps/clockCommands'
import type { ClockLamp } from '../devices/lamps/clockLamp'
import { musicLamps } from '../devices/lamps/musicCommands'
import type { MusicLamp } from '../devices/lamps/musicLamp'
import { wifiLamps } from '../devices/lamps/wifiCommands'

import { beds } from '../devices/monitors/bed'
import type { BluetoothMonitor } from '../devices/monitors/bluetoothMonitor'
import { bluetoothMonitors } from '../devices/monitors/bluetoothMonitorCommands'
import { beddingModule, monitors } from '../devices/monitors/commands'
import { musicPillows } from '../devices/monitors/musicPillow'
import { type BluetoothObject, DEVICE_TYPE } from '../models'
import { adapterApi } from './adapter'
import { bedApi } from './bed'
import { bluetoothApi, operations } from './bluetooth'
import { fetchingApi } from './fetching'
import { homeNetwork } from './homeNetwork'
import type { Link } from './link'
import { allOffered, type KitObject, kitFaults, offered } from './offers'
import { withOwnNetwork } from './ownNetwork'
import { BLE_RET, type Connected, type Held, KitPage, linkStates } from './page'
import { phoneWifi } from './phoneWifi'
import { pushApi } from './push'
import { login, lookUp, socketClient } from './sockets'
import { watched } from './strict'
import { tcpApi } from './tcpApi'
import type { NightSource } from './transfer'
import { withWholeFile } from './wholeFile'

/** The device kit. Each page gets its own. */
export interface KitObjects {
  /** The kit of the page that is open. */
  readonly page: Kit
  /** Makes the kit of a new page, and ends the sockets and listeners of the earlier one. */
  openPage(): Kit
  /** How many sockets, connections, scans and listeners that page still has. */
  held(): Held
}

const all: NightSource<BluetoothMonitor> = {
  take: (monitor, record) => bluetoothMonitors.handOver(monitor, record, false),
  atEnd: true,
}
/**
 * For the pillows whose kit objects also offer `sleepDataMark`. It differs from `all` in the last
 * argument of `handOver` and leaves `atEnd` unset.
 */
const unmarked: NightSource<BluetoothMonitor> = {
  take: (monitor, record) => bluetoothMonitors.handOver(monitor, record, true),
}

/** A page reads only the sender and the subject of a lamp's push message. For the content it calls this. */
const contentReader = { fillWithResponseAndPostData: (message: unknown) => (message as { content?: object }).content }

const clipOn = (page: KitPage, name: BluetoothObject) =>
  withWholeFile(
    bluetoothApi<BluetoothMonitor, ClipOnApi>(page, name, bluetoothMonitors.clipOn, { downloadHistoryData: all }),
  )

/**
 * The parts are merged into one object before `offered` compares it with the table. A member of
 * the lamp's row that no part brings would stop the building of the whole kit with an error. Where
 * two parts share a name, the later one wins.
 */
const musicLamp = (page: KitPage): MusicLampApi =>
  Object.assign(
    bluetoothApi<MusicLamp, MusicLampApi>(page, 'ql438bBleApi', musicLamps),
    pushApi(page, 'ql438bBleApi'),
    encoders,
    contentReader,
  )

const aromaLight = (page: KitPage): AromaLightApi =>
  Object.assign(
    bluetoothApi<AromaLight, AromaLightApi>(page, 'rv22605Api', aromaLights),
    pushApi(page, 'rv22605Api'),
    encoders,
    contentReader,
  )

/**
 * This lamp gets no `pushApi` here: it fetches its firmware itself, and the pushing members sit on
 * `rv22607Api`.
 */
function aromaClock(page: KitPage): AromaClockApi {
  // `api` has to exist first, because the fetching part opens its connection through the same
  // `connectDevice`.
  const api = bluetoothApi<ClockLamp, AromaClockApi>(page, 'rv22607BleApi', aromaClocks)
  return Object.assign(api, fetchingApi(page, 'rv22607BleApi', api.connectDevice), contentReader)
}

/** Uses the connection of the lamp's other kit object. */
function aromaClockFirmware(page: KitPage): LampFirmwareApi {
  // The cast hides that the map may hold nothing under this name. `overBluetooth` therefore has to
  // list `rv22607BleApi` above `rv22607Api`, as properties are evaluated in order.
  const link = page.links.get('rv22607BleApi') as Link
  const inPieces = operations(page, 'rv22607Api', link, firmwareInPieces) as unknown as FirmwareApi
  return { ...inPieces, ...pushApi(page, 'rv22607Api') }
}

/** The kit objects for Bluetooth devices, and for the phone's own Bluetooth. */
const overBluetooth = (page: KitPage) => ({
  pillowBleApi: adapterApi(page),
  g730BleApi: clipOn(page, 'g730BleApi'),
  g730tBleApi: clipOn(page, 'g730tBleApi'),
  w540aBleApi: bluetoothApi<BluetoothMonitor, W540aApi>(page, 'w540aBleApi', bluetoothMonitors.pillow, {
    downloadW540aHistoryData: all,
  }),
  k650t2BleApi: bluetoothApi<BluetoothMonitor, K650t2Api>(page, 'k650t2BleApi', bluetoothMonitors.pillow, {
    downloadK650t2HistoryData: all,
  }),
  km350BleApi: bluetoothApi(page, 'km350BleApi', bluetoothMonitors.chargeTellingPillow, {
    downloadNewPillowHistoryData: unmarked,
  }),
  w318tBleApi: bluetoothApi<BluetoothMonitor, HealthPillowApi>(page, 'w318tBleApi', bluetoothMonitors.markingPillow, {
    downloadNewPillowHistoryData: unmarked,
  }),
  w672mBleApi: bluetoothApi(page, 'w672mBleApi', musicPillows, { downloadNewPillowHistoryData: unmarked }),
  r600BleApi: bluetoothApi(page, 'r600BleApi', wifiSetup),
  r645wBleApi: bluetoothApi(page, 'r645wBleApi', beddingModule),
  k650tvs3BleApi: bluetoothApi(page, 'k650tvs3BleApi', wifiSetup),
  fjr350BleApi: bedApi(page),
  ql461eBleApi: bluetoothApi(page, 'ql461eBleApi', wifiSetup),
  td650wApi: bluetoothApi(page, 'td650wApi', wifiSetup),
  ql438bBleApi: musicLamp(page),
  rv22605Api: aromaLight(page),
  td640bBleApi: Object.assign(
    bluetoothApi<ClockLamp, ClockNearbyApi>(page, 'td640bBleApi', clocksNearby),
    contentReader,
  ),
  rv22607BleApi: aromaClock(page),
  rv22607Api: aromaClockFirmware(page),
})

/**
 * Runs once per page. The Bluetooth objects and the two native ones are made and checked at once,
 * the instances of the classes not before the page calls `new`.
 */
function kitOf(page: KitPage): Kit {
  /** A class of the kit. `make` creates its instances. */
  const made = <Given extends unknown[], Api extends object>(name: KitObject, make: (...given: Given) => Api) =>
    new Proxy(Object as unknown as new (...given: Given) => Api, {
      // A proxy can answer `new` only if its target is itself a constructor, hence `Object`, and
      // this trap has to return an object. For `new kit.R600TcpApi(socket)` the socket goes to
      // `make`, and `offered` checks each instance.
      construct: (_, given) => offered(page, name, make(...(given as Given))),
    })
  const home = homeNetwork(page)
  const kit: Kit = {
    DEVICE_TYPE,
    BLE_RET: { ...BLE_RET, connection: linkStates(page.world.dialect) },
    bufUtil: { ab2str: (bytes) => String.fromCharCode(...new Uint8Array(bytes)) },
    // Either flag turns on `logs`, after which `KitPage.call` prints what the page sends.
    setLogConfig: ({ all }, { log }) => {
      page.logs = all || log.local
    },
    log: { l: () => undefined, i: () => undefined, w: () => undefined, e: () => undefined },
    ...allOffered(page, { ...overBluetooth(page), tallorNetNative: phoneWifi(page), tallorTcpNative: home.search }),
    SocketClient: made('SocketClient', (ip?: string, port?: number) => socketClient(page, ip, port)),
    tcpCommonApi2: { SocketClientApi2: made('SocketClientApi2', (socket) => lookUp(page, socket)) },
    TallorCommonWAN: made('TallorCommonWAN', (socket) => login(page, socket)),
    R600TcpApi: made('R600TcpApi', tcpApi(page, 'R600TcpApi', monitors)),
    R645WTcpApi: made('R645WTcpApi', tcpApi(page, 'R645WTcpApi', monitors)),
    Fjr350TcpApi: made('Fjr350TcpApi', tcpApi(page, 'Fjr350TcpApi', beds)),
    K650TVSTcpApi: made(
      'K650TVSTcpApi',
      withOwnNetwork(page, 'K650TVSTcpApi', tcpApi(page, 'K650TVSTcpApi', monitors)),
    ),
    TD650WTcpApi: made('TD650WTcpApi', tcpApi(page, 'TD650WTcpApi', clocksOnWifi)),
    QL461TcpApi: made('QL461TcpApi', withOwnNetwork(page, 'QL461TcpApi', tcpApi(page, 'QL461TcpApi', wifiLamps))),
    TallorCommonLan: made('TallorCommonLan', home.login),
    AromaLanApi: made('AromaLanApi', home.lamp),
  }
  // A name outside the kit is noted in `errors`. `in` also accepts what objects inherit, such as
  // `toString`, so those cause no entry.
  return watched(
    kit,
    (name) => name in kit,
    (name) => page.world.errors.push(`the device kit has no ${name}`),
  )
}

export function simulatedKit(world: Connected): KitObjects {
  // Makes the members known as faults, for example `r600TcpApi.startRealData`, before a page can
  // call them.
  for (const name of kitFaults) world.faults.names.add(name)
  let page = new KitPage(world)
  let kit = kitOf(page)
  // Registered once for all pages. The callback reads the variable `page`, so a change reaches the
  // page that is open at that moment. An undefined field has not changed; network 0 means
  // unreachable, while 2, for instance, means reachable.
  world.phone.onChange(({ bluetooth, network }) => {
    if (bluetooth !== undefined) page.bluetoothChanged(bluetooth)
    if (network !== undefined) page.networkChanged(network > 0)
  })
  return {
    // This is a getter because `openPage` assigns a new kit; a plain property would keep the
    // first.
    get page() {
      return kit
    },
    openPage() {
      // Closing comes first, while `page` still points to the old one. It ends listeners, sockets
      // and links, and a late answer no longer reaches a handler. The new page gets the same
      // `world`, so what happened to the devices stays.
      page.close()
      page = new KitPage(world)
      kit = kitOf(page)
      return kit
    },
    held: () => page.held(),
  }
}
