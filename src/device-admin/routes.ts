import type { RouteRecordRaw } from 'vue-router'
import { DEVICE_TYPE_TD640B, DEVICE_TYPE_TD650W } from '../devices/kinds/codes'
import { kinds } from '../devices/kinds/registry'
import { requireDevice } from '../ui/requireDevice'

const upgrades = () => import('./upgrade/screens')
const details = () => import('./detail/screens')
const hours = () => import('./hours/screens')

/** The addresses of the page about a device, from the records of all kinds. The native app opens them, too. */
const addresses = new Set(kinds.flatMap(({ detailScreen = [] }) => detailScreen))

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

/** These show the user's own device. */
const ofDevice: RouteRecordRaw[] = [
  ...Array.from(addresses, (path) => ({ path, component: () => details().then((group) => group.DeviceDetail) })),
  { path: '/aromarestorefactory', component: () => details().then((group) => group.FactoryReset) },
  { path: '/snoreanalysis', component: () => details().then((group) => group.SnoreAnalysis) },
  { path: '/firmwareupdate', component: () => details().then((group) => group.FirmwareUpdate) },
]

export const routes: RouteRecordRaw[] = [
  ...ofDevice.map((route) => ({ ...route, beforeEnter: requireDevice })),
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
  ...Object.entries(upgrade).map(([path, updater]) => ({
    path,
    component: () => upgrades().then((group) => group.DeviceUpgrade),
    props: { updater },
  })),
  { path: '/SetMonitorDuration', component: () => hours().then((group) => group.SetMonitorDuration) },
]
