/*
 * Keeps the list of members that a page may use on each kit object, and enforces it. Shared
 * strings are put together into the rows of `offers`, and `offersOf` splits a row into names.
 * `kitFaults` turns the same names into fault names. `offered` tests a built object against its
 * row: a missing member throws at once, while use of a member outside the row is noted in the
 * world's `errors`.
 */
import type { KitPage } from './page'
import { watched } from './strict'

/**
 * Part of the Bluetooth rows except `pillowBleApi`, which is for the phone's own Bluetooth, and
 * `rv22607Api`, which uses the link of `rv22607BleApi`.
 */
const LINK = `connectDevice closeConnection getConnectionState onBLEConnectionStateChange removeConnectionStateListener`
const WIFI_SETUP = `${LINK} getDeviceInfo serverConfig wifiConfig`

const IN_PIECES = `sendUpgradeSummary sendUpgradeDetail`
/**
 * Goes with `pushApi` in kit.ts: the rows with these names belong to the objects it is merged
 * into.
 */
const PUSHED = `createBond sendDataByTraditionalBT`

const CLIP_ON = `${LINK} getSystemInfo mtu ${IN_PIECES} sendUpgradeInfo sendHoleUpgradePacket
  setUserID checkTime setMonitorTime getMonitorTime changeMonitorState getBattery getTemperatureAndHumidity
  registerPostMessage downloadHistoryData`

/**
 * Has no member for the history. `w540aBleApi` and `k650t2BleApi` each add a differently named one
 * in their rows.
 */
const PILLOW = `${LINK} getDeviceInfo mtu sendUpdateSummery sendUpdateDetail
  login postNotify getBattery getCollectStatus setCollectStatus registRealtimeDataCallback unregistRealtimeDataCallback`
/**
 * The removals start with `unregist` in `PILLOW` but with `unRegist` here. Names are compared
 * exactly, so both spellings have to stay.
 */
const MARKING_PILLOW = `${PILLOW} getDeviceSystemInfo registCollectionStatusCallback unRegistCollectionStatusCallback
  sleepDataSummaryAll downloadNewPillowHistoryData sleepDataMark`

/**
 * `registerPostMsgHanlder` is also the name that callbacks.ts looks for to pass messages to the
 * listeners of several lamps, so the two spellings have to agree.
 */
const LAMP = `${LINK} getSystemInfo userInfo checkTime registerPostMsgHanlder fillWithResponseAndPostData queryWorkMode
  ligthSwitchOpertaion asistSleepOperation musicOperation colockConfig`
const SCENE_LAMP = `${LAMP} mtu ${IN_PIECES} ${PUSHED}
  lightData musicData alarmData alarmContentData sleepAssistModel sleepSceneContentData
  sceneConfig albumConfig clockOperation`
const CLOCK = `${LAMP} login getAsistConfig getClockConfig alarmPreviewOperation getTimeDormantInfo configureTimeDormantInfo
  getSystemConfigInfo setSystemConfigInfo`

const ON_SERVER = `socketClient deviceId getDeviceOnlineStatus attendDeviceNetwork updateFireware
  registerOnlineStatusCallback unregisterOnlineStatusCallback registerUpdateCallback unregisterUpdateCallback`
const MONITOR = `${ON_SERVER} startRealData stopRealData getDeviceCollectStatus stopCollect
  registerRealDataCallback unregisterRealDataCallback
  registerHistoryUploadOverCallback unregisterHistoryUploadOverCallback
  registerDeviceStatusFlagCallback unRegisterDeviceStatusFlagCallback`
/**
 * The same four names as the commands in ownNetwork.ts. They stand in the rows of the two classes
 * that `kitOf` wraps in `withOwnNetwork`.
 */
const OWN_NETWORK = `getDeviceInfo getDeviceMAC setServerAddress wifiConfig`

/**
 * The objects of the device kit, each with those members that the real one has and the app uses. Many lack members that
 * similar objects have. Odd spellings are the maker's.
 */
const offers = {
  pillowBleApi: `initBle getBluetoothAdapterState onBluetoothAdapterStateChange
    scanBleDevices stopBluetoothDevicesDiscovery`,

  g730BleApi: CLIP_ON,
  g730tBleApi: CLIP_ON,
  w540aBleApi: `${PILLOW} downloadW540aHistoryData`,
  k650t2BleApi: `${PILLOW} downloadK650t2HistoryData`,
  km350BleApi: `${MARKING_PILLOW} registElectCallback`,
  w318tBleApi: `${MARKING_PILLOW} initConfig`,
  w672mBleApi: `${MARKING_PILLOW} registElectCallback registDeviceWorkModeCallback getWorkMode getMusicVer
    getSleepAidOperation sleepAidOperation getSmartStopPlay smartStopPlay alarmMusicPreview
    getAlarmConfig setAlarmConfig getLeavePillowAlarmConfig leavePillowAlarmConfig`,

  r600BleApi: `${WIFI_SETUP} getWifiStatus`,
  r645wBleApi: `${WIFI_SETUP} getWifiStatus querySensorState`,
  k650tvs3BleApi: WIFI_SETUP,
  ql461eBleApi: `${WIFI_SETUP} getWifiStatus`,
  td650wApi: WIFI_SETUP,
  fjr350BleApi: `${WIFI_SETUP} querySensorState deviceType $event getWorkMode telecontrol getSnoreMeddle`,

  ql438bBleApi: `${SCENE_LAMP} lightConfig gestureContentData setGestureConfig`,
  rv22605Api: `${SCENE_LAMP} musicListData fragranceOperation timingData timingSwitchConfig centerFuntionSet
    retSystemInfo`,
  td640bBleApi: CLOCK,
  rv22607BleApi: `${CLOCK} mtu fragranceOperation getAromaTimeData aromaTimeConfig centerFuntionGet centerFuntionKeySet
    retSystemInfo DEVICE_CONNECTION_STATE toUpgradeStyle createRv22607BLEConnection registerUpgradeCmd parsePostData
    upgradeMsg sendUpgradeData exitUpgradeStyle`,
  rv22607Api: `${IN_PIECES} ${PUSHED}`,

  SocketClient: `ip port channelCode open close isConnected onSocketState removeSocketStateListener onNetworkState`,
  SocketClientApi2: 'getIP',
  TallorCommonWAN: 'loginByUser',
  R600TcpApi: MONITOR,
  R645WTcpApi: MONITOR,
  K650TVSTcpApi: `${MONITOR} ${OWN_NETWORK}`,
  Fjr350TcpApi: `${MONITOR} getsnoreIntervention registeSensorInterventionCallback`,
  QL461TcpApi: `${ON_SERVER} ${OWN_NETWORK} getWorkMode registerWorkModeCallback unregisterWorkModeCallback
    lightOperation sleepAidOperation lightBlinkOperate lightBlink2Operate getCenterBtnConfig setCenterBtnConfig
    alarmPreview musicPreview smallNightPreview setSystemSwitch syncTime syncLang`,
  TD650WTcpApi: `${ON_SERVER} queryWorkMode registerWorkModeCallback unregisterWorkModeCallback lightSwitchOpertaion
    getAsistConfig asistSleepOperation musicOperation alarmPreviewOperation getSystemConfigInfo setSystemConfigInfo
    syncLang`,

  tallorTcpNative: 'sendMulticast',
  TallorCommonLan: 'loginByUser',
  AromaLanApi: 'getSystemInfo getUpgradeProgress uploadFirewareSummery',
  tallorNetNative: 'getNetworkState getWiFiConnectionInfo startWiFiScan',
}
/**
 * Taken from the table's keys, so a new kit object needs a row before its name compiles.
 */
export type KitObject = keyof typeof offers

/**
 * Splits at runs of whitespace because the longer rows contain line breaks and indentation. A row
 * must not begin or end with whitespace, which would give an empty name.
 */
const offersOf = (name: KitObject) => offers[name].split(/\s+/)

/** The name of an object in faults: "r600TcpApi" for each instance of the class `R600TcpApi`. */
export const faultName = (name: KitObject) => name[0].toLowerCase() + name.slice(1)

/** The names of all members of the kit, for faults. */
export const kitFaults = (Object.keys(offers) as KitObject[]).flatMap((name) =>
  offersOf(name).map((offer) => `${faultName(name)}.${offer}`),
)

/** An object of the kit as the page gets it: it has the members in the table, and no others. */
export function offered<Api extends object>(page: KitPage, name: KitObject, played: Api): Api {
  const names = offersOf(name)
  // `in` also counts inherited members and ignores the value, and the error names just the first
  // one missing. A surplus member stops nothing here: `k650tvs3BleApi` is built from the same
  // commands as `r600BleApi`, but its row lacks `getWifiStatus`, so a page that uses it there gets
  // an entry in `errors`.
  const missing = names.find((offer) => !(offer in played))
  if (missing) throw new Error(`the simulated kit lacks ${name}.${missing}`)
  return watched(
    played,
    (key) => names.includes(key),
    (key) => page.world.errors.push(`the device kit has no ${name}.${key}`),
  )
}

/**
 * Keeps the keys and wraps the values; the cast restores the type that `Object.fromEntries` loses.
 */
export const allOffered = <Objects extends Partial<Record<KitObject, object>>>(page: KitPage, objects: Objects) =>
  Object.fromEntries(
    Object.entries(objects).map(([name, played]) => [name, offered(page, name as KitObject, played)]),
  ) as Objects
