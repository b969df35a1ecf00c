import type { RouteRecordRaw } from 'vue-router'

const control = () => import('./screens')

export const routes: RouteRecordRaw[] = [
  { path: '/ql461AlarmDetail', name: 'ql461AlarmDetail', component: () => control().then((group) => group.AlarmPage) },
  { path: '/ql4n1choosemusic', name: 'ql4n1choosemusic', component: () => control().then((group) => group.AlarmSound) },
  // The last part is no parameter: hosts open it as it stands.
  { path: '/ql461Index/id', name: 'ql461Index', component: () => control().then((group) => group.ControlPage) },
]
