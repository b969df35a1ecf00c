/*
 * Offers the report page, whose code loads when it is opened.
 */
import type { RouteRecordRaw } from 'vue-router'

export const routes: RouteRecordRaw[] = [
  { path: '/report', name: '/report', component: () => import('./ReportPage.vue') },
]
