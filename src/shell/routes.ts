/*
 * Maps the addresses of the start, sign-in and profile screens to their components. The start
 * board is imported directly and is there at once, while the others are loaded when first opened.
 */
import type { RouteRecordRaw } from 'vue-router'
import StartBoard from './sign-in/StartBoard.vue'

/**
 * A module is loaded once, so opening one screen of a group brings the others along.
 */
const signIn = () => import('./sign-in/screens')
const profile = () => import('./sign-in/profileScreens')

export const routes: RouteRecordRaw[] = [
  { path: '/start', name: 'StartBoard', component: StartBoard },
  { path: '/login', name: 'login', component: () => signIn().then((group) => group.LogIn) },
  { path: '/findpassword', component: () => signIn().then((group) => group.FindPassword) },
  { path: '/signup', component: () => signIn().then((group) => group.SignUp) },
  { path: '/userinfo', component: () => profile().then((group) => group.UserInfo) },
  { path: '/userHeightWeight', component: () => profile().then((group) => group.UserHeightWeight) },
  { path: '/welcome', component: () => profile().then((group) => group.Welcome) },
  { path: '/WebView', name: 'WebView', component: () => import('./WebView.vue') },
]
