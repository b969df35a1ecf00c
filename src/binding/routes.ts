import { type RouteLocation, type RouteRecordRaw, START_LOCATION } from 'vue-router'
import { hasLostRecords } from '../ui/navigation'

const screen = (name: keyof typeof import('./screens')) => () => import('./screens').then((group) => group[name])

/** Some screens have several addresses. */
const screens: Record<string, keyof typeof import('./screens')> = {
  '/autosearch': 'AutoSearch',
  '/searchDevice': 'AutoSearch',
  '/selectdevice': 'SelectDevice',
  '/adddevice': 'AddDevice',
  '/addvey1': 'AddDevice',
  '/addvey2': 'AddVey2',
  '/pinorMonitorGuide': 'PinorMonitorGuide',
  '/confignetwork': 'ConfigNetwork',
  '/wifiList': 'ConfigNetwork',
  // No screen links to it.
  '/configwifiguide': 'ConfigWifiGuide',
  '/connectwifi': 'ConnectWifi',
  '/r600configloading': 'WifiSetup',
  '/td650wconfigloading': 'WifiSetup',
  '/ql461configloading': 'WifiSetup',
  '/k650tvs2configloading': 'WifiSetup',
  '/selectleftright': 'SelectLeftRight',
  '/addr600success': 'AddR600Success',
}

/** These screens need the device that an earlier screen has found. */
const needDevice = ['ConnectWifi', 'WifiSetup', 'SelectLeftRight', 'AddR600Success']

/**
 * Leads home when the device is missing. After a reload the values that weren't in the address are lost, and a
 * device in the address may belong to another user.
 */
const needsRecord = (name: string) => (to: RouteLocation, from: RouteLocation) => {
  const isGiven = from !== START_LOCATION || !(needDevice.includes(name) || 'device' in to.query)
  return (isGiven && !hasLostRecords()) || '/index'
}

export const routes: RouteRecordRaw[] = Object.entries(screens).map(([path, name]) => ({
  path,
  component: screen(name),
  beforeEnter: needsRecord(name),
}))
