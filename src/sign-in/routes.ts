import type { NavigationGuard, RouteRecordRaw } from 'vue-router'
import StartBoard from './StartBoard.vue'

/** These screens can be opened after a log-out. */
const meta = { isPublic: true }

const signUpSteps = ['/signup', '/userinfo', '/userHeightWeight', '/welcome']

/** An address must not open the pages of a new profile: they would overwrite that of the phone's user. */
const beforeEnter: NavigationGuard = (_, from) => signUpSteps.includes(from.path) || '/index'

export const routes: RouteRecordRaw[] = [
  { path: '/start', name: 'StartBoard', component: StartBoard, meta },
  { path: '/login', name: 'login', component: () => import('./LogIn.vue'), meta },
  { path: '/findpassword', component: () => import('./FindPassword.vue'), meta },
  { path: '/signup', component: () => import('./SignUp.vue'), meta },
  { path: '/userinfo', component: () => import('./UserInfo.vue'), beforeEnter },
  { path: '/userHeightWeight', component: () => import('./UserHeightWeight.vue'), beforeEnter },
  { path: '/welcome', component: () => import('./Welcome.vue') },
]
