import type { RouteRecordRaw } from 'vue-router'

/** The three tabs are loaded together, so that changing tabs is immediate. */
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
  // For translators and developers. No screen links to them.
  { path: '/docDev', component: () => import('./developers/DocDev.vue') },
  { path: '/testDeviceList', name: 'TestDeviceList', component: () => import('./developers/TestDeviceList.vue') },
  { path: '/navlist', component: () => import('./developers/NavList.vue') },
  // Unknown addresses lead to the start board.
  { path: '/:nowhere(.*)*', redirect: '/start' },
]
