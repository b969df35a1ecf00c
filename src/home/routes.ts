import type { RouteRecordRaw } from 'vue-router'

/** The three tabs arrive together: a tap on a tab never waits. */
const tabs = () => import('./screens')
const roles = () => import('./roles/screens')

export const routes: RouteRecordRaw[] = [
  {
    path: '/index',
    name: 'index',
    redirect: '/index/HomePage',
    component: () => tabs().then((group) => group.TabShell),
    children: [
      { path: 'HomePage', component: () => tabs().then((group) => group.HomePage) },
      { path: 'DeviceList', component: () => tabs().then((group) => group.DeviceList) },
      { path: 'MoreHomePage', component: () => tabs().then((group) => group.MoreHomePage) },
    ],
  },
  { path: '/setmonitordevice', component: () => roles().then((group) => group.SetMonitorDevice) },
  { path: '/setsleepaiddevice', component: () => roles().then((group) => group.SetSleepAidDevice) },
]
