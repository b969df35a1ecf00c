import type { RouteRecordRaw } from 'vue-router'

const account = () => import('./screens')

export const routes: RouteRecordRaw[] = [
  { path: '/UserAccount', component: () => account().then((group) => group.UserAccount) },
]
