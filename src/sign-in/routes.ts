import type { RouteRecordRaw } from 'vue-router'
import StartBoard from './StartBoard.vue'

/** These screens can be opened after a log-out. */
const meta = { isPublic: true }

export const routes: RouteRecordRaw[] = [
  { path: '/start', name: 'StartBoard', component: StartBoard, meta },
  { path: '/login', name: 'login', component: () => import('./LogIn.vue'), meta },
  { path: '/findpassword', component: () => import('./FindPassword.vue'), meta },
  { path: '/signup', component: () => import('./SignUp.vue'), meta },
  { path: '/userinfo', component: () => import('./UserInfo.vue') },
  { path: '/userHeightWeight', component: () => import('./UserHeightWeight.vue') },
  { path: '/welcome', component: () => import('./Welcome.vue') },
]
