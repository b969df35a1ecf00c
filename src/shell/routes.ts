import type { RouteRecordRaw } from 'vue-router'
import StartBoard from './sign-in/StartBoard.vue'

const signIn = () => import('./sign-in/screens')

export const routes: RouteRecordRaw[] = [
  { path: '/start', name: 'StartBoard', component: StartBoard },
  { path: '/login', name: 'login', component: () => signIn().then((group) => group.LogIn) },
  { path: '/WebView', name: 'WebView', component: () => import('./WebView.vue') },
]
