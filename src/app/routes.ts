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
  // For translators. Nothing leads there.
  { path: '/docDev', component: () => import('./DocDev.vue') },
  // Every address that no room knows leads to the start board.
  { path: '/:nowhere(.*)*', redirect: '/start' },
]
