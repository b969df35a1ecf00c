import type { RouteRecordRaw } from 'vue-router'

/** The three tabs arrive together: a tap on a tab never waits. */
const tabs = () => import('./tabs')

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
  { path: '/WebView', name: 'WebView', component: () => import('./WebView.vue') },
  // For translators and developers. Nothing leads there.
  { path: '/docDev', component: () => import('./developers/DocDev.vue') },
  { path: '/testDeviceList', name: 'TestDeviceList', component: () => import('./developers/TestDeviceList.vue') },
  { path: '/navlist', component: () => import('./developers/NavList.vue') },
  // Every address that no room knows leads to the start board.
  { path: '/:nowhere(.*)*', redirect: '/start' },
]
