import type { RouteRecordRaw } from 'vue-router'

const binding = () => import('./screens')

export const routes: RouteRecordRaw[] = [
  { path: '/autosearch', name: 'AutoSearch', component: () => binding().then((group) => group.AutoSearch) },
  {
    path: '/pinorMonitorGuide',
    name: 'PinorMonitorGuide',
    component: () => binding().then((group) => group.PinorMonitorGuide),
  },
]
