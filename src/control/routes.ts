import type { RouteRecordRaw } from 'vue-router'

const control = () => import('./screens')

export const routes: RouteRecordRaw[] = [
  // The last part is no parameter: hosts open it as it stands.
  { path: '/ql461Index/id', name: 'ql461Index', component: () => control().then((group) => group.ControlPage) },
]
