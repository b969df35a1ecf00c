import { type RouteLocation, type RouteRecordRaw, START_LOCATION } from 'vue-router'
import { hasLostRecords } from '../ui/navigation'

const screen = (name: keyof typeof import('./screens')) => () => import('./screens').then((group) => group[name])

/** Some are known by a second address. */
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
  // Nothing leads there.
  '/configwifiguide': 'ConfigWifiGuide',
  '/connectwifi': 'ConnectWifi',
  '/r600configloading': 'MovingIn',
  '/td650wconfigloading': 'MovingIn',
  '/ql461configloading': 'MovingIn',
  '/k650tvs2configloading': 'MovingIn',
  '/selectleftright': 'SelectLeftRight',
  '/addr600success': 'AddR600Success',
}

/** They go on at once with what the screens before them have found. */
const followers = ['ConnectWifi', 'MovingIn', 'SelectLeftRight', 'AddR600Success']

/**
 * A record that travelled beside the address is gone after a reload, and with it the device that it was about. One in the
 * address itself may name anybody's.
 */
const needsRecord = (name: string) => (to: RouteLocation, from: RouteLocation) => {
  const isGiven = from !== START_LOCATION || !(followers.includes(name) || 'device' in to.query)
  return (isGiven && !hasLostRecords()) || '/index'
}

export const routes: RouteRecordRaw[] = Object.entries(screens).map(([path, name]) => ({
  path,
  component: screen(name),
  beforeEnter: needsRecord(name),
}))
