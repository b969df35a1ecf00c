import type { RouteRecordRaw } from 'vue-router'

const upgrades = () => import('./upgrade/screens')

export const routes: RouteRecordRaw[] = [
  { path: '/tcpupgrade', name: 'TCPUpgrade', component: () => upgrades().then((group) => group.TCPUpgrade) },
]
