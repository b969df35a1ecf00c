import type { RouteRecordRaw } from 'vue-router'

const screen = (name: keyof typeof import('./screens')) => () => import('./screens').then((group) => group[name])

export const routes: RouteRecordRaw[] = [
  { path: '/autosearch', name: 'AutoSearch', component: screen('AutoSearch') },
  { path: '/pinorMonitorGuide', name: 'PinorMonitorGuide', component: screen('PinorMonitorGuide') },
  { path: '/confignetwork', name: 'ConfigNetwork', component: screen('ConfigNetwork') },
  { path: '/r600configloading', name: 'R600ConfigLoading', component: screen('Pairing') },
  { path: '/selectleftright', name: 'SelectLeftRight', component: screen('SelectLeftRight') },
  { path: '/addr600success', name: 'AddR600Success', component: screen('AddR600Success') },
]
