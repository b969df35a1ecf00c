import type { RouteRecordRaw } from 'vue-router'
import StartBoard from './StartBoard.vue'

const signIn = () => import('./screens')
const profile = () => import('./profileScreens')

export const routes: RouteRecordRaw[] = [
  { path: '/start', name: 'StartBoard', component: StartBoard },
  { path: '/login', name: 'login', component: () => signIn().then((group) => group.LogIn) },
  { path: '/findpassword', component: () => signIn().then((group) => group.FindPassword) },
  { path: '/signup', component: () => signIn().then((group) => group.SignUp) },
  { path: '/userinfo', component: () => profile().then((group) => group.UserInfo) },
  { path: '/userHeightWeight', component: () => profile().then((group) => group.UserHeightWeight) },
  { path: '/welcome', component: () => profile().then((group) => group.Welcome) },
]
