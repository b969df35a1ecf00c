import type { RouteRecordRaw } from 'vue-router'
import { kinds } from '../devices/kinds/registry'
import { requireDevice } from '../ui/requireDevice'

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

/** The reset guide for some kinds of devices has its own address. */
const resets: RouteRecordRaw[] = kinds.flatMap(({ code, resetScreens = [] }) =>
  resetScreens.map((path) => ({
    path,
    component: () => import('./guides/DeviceGuide.vue'),
    props: { about: 'reset', of: code },
  })),
)

/** These show the user's own device. */
const ofDevice: RouteRecordRaw[] = [
  ...Array.from(addresses, (path) => ({ path, component: () => import('./detail/DeviceDetail.vue') })),
  { path: '/aromarestorefactory', component: () => import('./detail/FactoryReset.vue') },
  { path: '/snoreanalysis', component: () => import('./detail/SnoreAnalysis.vue') },
  { path: '/firmwareupdate', component: () => import('./detail/FirmwareUpdate.vue') },
]

export const routes: RouteRecordRaw[] = [
  ...ofDevice.map((route) => ({ ...route, beforeEnter: requireDevice })),
  ...resets,
  ...Object.entries(guides).map(([path, about]) => ({
    path,
    component: () => import('./guides/DeviceGuide.vue'),
    props: { about },
  })),
  ...Object.entries(upgrade).map(([path, updater]) => ({
    path,
    component: () => import('./upgrade/DeviceUpgrade.vue'),
    props: { updater },
  })),
  { path: '/SetMonitorDuration', component: () => import('./hours/SetMonitorDuration.vue') },
]
