import { type RouteLocation, type RouteRecordRaw, START_LOCATION } from 'vue-router'
import { hasLostRecords } from '../ui/navigation'

type Screen = () => Promise<object>

const AddDevice = () => import('./AddDevice.vue')
const AddR600Success = () => import('./AddR600Success.vue')
const AutoSearch = () => import('./AutoSearch.vue')
const ConfigNetwork = () => import('./ConfigNetwork.vue')
const ConnectWifi = () => import('./ConnectWifi.vue')
const SelectLeftRight = () => import('./SelectLeftRight.vue')
const WifiSetup = () => import('./WifiSetup.vue')

/** Some screens have several addresses. */
const screens: Record<string, Screen> = {
  '/autosearch': AutoSearch,
  '/searchDevice': AutoSearch,
  '/selectdevice': () => import('./SelectDevice.vue'),
  '/adddevice': AddDevice,
  '/addvey1': AddDevice,
  '/addvey2': () => import('./AddVey2.vue'),
  '/pinorMonitorGuide': () => import('./PinorMonitorGuide.vue'),
  '/confignetwork': ConfigNetwork,
  '/wifiList': ConfigNetwork,
  // No screen links to it.
  '/configwifiguide': () => import('./ConfigWifiGuide.vue'),
  '/connectwifi': ConnectWifi,
  '/r600configloading': WifiSetup,
  '/td650wconfigloading': WifiSetup,
  '/ql461configloading': WifiSetup,
  '/k650tvs2configloading': WifiSetup,
  '/selectleftright': SelectLeftRight,
  '/addr600success': AddR600Success,
}

/** These screens need the device that an earlier screen has found. */
const needDevice: Screen[] = [ConnectWifi, WifiSetup, SelectLeftRight, AddR600Success]

/**
 * Leads home when the device is missing. After a reload the values that weren't in the address are lost, and a
 * device in the address may belong to another user.
 */
const needsRecord = (screen: Screen) => (to: RouteLocation, from: RouteLocation) => {
  const isGiven = from !== START_LOCATION || !(needDevice.includes(screen) || 'device' in to.query)
  return (isGiven && !hasLostRecords()) || '/index'
}

export const routes: RouteRecordRaw[] = Object.entries(screens).map(([path, screen]) => ({
  path,
  component: screen,
  beforeEnter: needsRecord(screen),
}))
