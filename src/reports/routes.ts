import type { RouteRecordRaw } from 'vue-router'

/** All reports are loaded together, with the chart library. */
export const routes: RouteRecordRaw[] = [
  { path: '/report', name: '/report', component: () => import('./screens').then((group) => group.ReportPage) },
]
