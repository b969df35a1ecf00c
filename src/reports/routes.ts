import type { RouteRecordRaw } from 'vue-router'

/** All reports arrive together, with the library that draws their charts. */
export const routes: RouteRecordRaw[] = [
  { path: '/report', name: '/report', component: () => import('./screens').then((group) => group.ReportPage) },
]
