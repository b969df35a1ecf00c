import type { RouteRecordRaw } from 'vue-router'

const upgrades = () => import('./upgrade/screens')
const details = () => import('./detail/screens')

/** The phone's app knows the page of a device by these addresses. */
const addresses = ['/r600detail', '/wifimonitordevicedetail', '/pillowdetail', '/pinorletdetail']

const upgradeAddresses = ['/tcpupgrade', '/bledeviceupgrade']

export const routes: RouteRecordRaw[] = [
  ...addresses.map((path) => ({ path, component: () => details().then((group) => group.DeviceDetail) })),
  { path: '/firmwareupdate', component: () => details().then((group) => group.FirmwareUpdate) },
  ...upgradeAddresses.map((path) => ({ path, component: () => upgrades().then((group) => group.DeviceUpgrade) })),
]
