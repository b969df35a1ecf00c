/*
 * Maps two paths to their role screens, each imported when first visited.
 */
import type { RouteRecordRaw } from 'vue-router'

export const routes: RouteRecordRaw[] = [
  { path: '/setmonitordevice', component: () => import('./roles/SetMonitorDevice.vue') },
  { path: '/setsleepaiddevice', component: () => import('./roles/SetSleepAidDevice.vue') },
]
