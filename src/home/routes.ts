import type { RouteRecordRaw } from 'vue-router'

const roles = () => import('./roles/screens')

export const routes: RouteRecordRaw[] = [
  { path: '/setmonitordevice', component: () => roles().then((group) => group.SetMonitorDevice) },
  { path: '/setsleepaiddevice', component: () => roles().then((group) => group.SetSleepAidDevice) },
]
