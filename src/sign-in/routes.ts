import type { RouteRecordRaw } from 'vue-router'
import StartBoard from './StartBoard.vue'

const signIn = () => import('./screens')
const profile = () => import('./profileScreens')

/** These screens can be opened after a log-out. */
const meta = { isPublic: true }

export const routes: RouteRecordRaw[] = [
  { path: '/start', name: 'StartBoard', component: StartBoard, meta },
  { path: '/login', name: 'login', component: () => signIn().then((group) => group.LogIn), meta },
  { path: '/findpassword', component: () => signIn().then((group) => group.FindPassword), meta },
  { path: '/signup', component: () => signIn().then((group) => group.SignUp), meta },
  { path: '/userinfo', component: () => profile().then((group) => group.UserInfo) },
  { path: '/userHeightWeight', component: () => profile().then((group) => group.UserHeightWeight) },
  { path: '/welcome', component: () => profile().then((group) => group.Welcome) },
]
