import type { RouteRecordRaw } from 'vue-router'
import { DEVICE_TYPE_TD640B, DEVICE_TYPE_TD650W } from '../devices/kinds/codes'

const upgrades = () => import('./upgrade/screens')
const details = () => import('./detail/screens')
const hours = () => import('./hours/screens')

/** The native app opens the page of a device with these addresses. */
const addresses = [
  '/r600detail',
  '/wifimonitordevicedetail',
  '/pillowdetail',
  '/pinorletdetail',
  '/ql461detail',
  '/ql438bdetail',
  '/TD640BDetail',
  '/TD650WDetail',
  '/veyrvbdetail',
]

/** The addresses for updates, each with the member of `Controls` that does it. */
const upgrade = {
  '/tcpupgrade': 'firmware',
  '/bledeviceupgrade': 'firmware',
  '/traditionalbtupgrade': 'firmware',
  '/pinorletupgrade': 'firmwareAtOnce',
  '/veyrvwupgrade': 'firmware',
}

/** The guides by their names in `guides/guides.ts`. */
const guides = { '/restorefactorysetting': 'reset', '/HowCloseAlarm': 'alarm', '/aromauseabletime': 'aroma' }

/** The reset guide for one kind of device has its own address. */
const resets = {
  '/Td650wRestore': DEVICE_TYPE_TD650W,
  '/Td640bRestore': DEVICE_TYPE_TD640B,
  '/Rv22607Restore': DEVICE_TYPE_TD640B,
}

export const routes: RouteRecordRaw[] = [
  ...Object.entries(resets).map(([path, kind]) => ({
    path,
    component: () => details().then((group) => group.DeviceGuide),
    props: { about: 'reset', of: kind },
  })),
  ...Object.entries(guides).map(([path, about]) => ({
    path,
    component: () => details().then((group) => group.DeviceGuide),
    props: { about },
  })),
  ...addresses.map((path) => ({ path, component: () => details().then((group) => group.DeviceDetail) })),
  { path: '/aromarestorefactory', component: () => details().then((group) => group.FactoryReset) },
  { path: '/snoreanalysis', component: () => details().then((group) => group.SnoreAnalysis) },
  { path: '/firmwareupdate', component: () => details().then((group) => group.FirmwareUpdate) },
  ...Object.entries(upgrade).map(([path, way]) => ({
    path,
    component: () => upgrades().then((group) => group.DeviceUpgrade),
    props: { way },
  })),
  { path: '/SetMonitorDuration', component: () => hours().then((group) => group.SetMonitorDuration) },
]
