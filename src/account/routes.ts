import type { RouteRecordRaw } from 'vue-router'

const account = () => import('./screens')
const friends = () => import('./friends/screens')

export const routes: RouteRecordRaw[] = [
  { path: '/UserAccount', component: () => account().then((group) => group.UserAccount) },

  { path: '/FriendList', component: () => friends().then((group) => group.FriendList) },
  { path: '/SearchFriend', component: () => friends().then((group) => group.SearchFriend) },
  { path: '/FriendRequest', component: () => friends().then((group) => group.FriendRequest) },
  { path: '/FriendDetail', component: () => friends().then((group) => group.FriendDetail) },
]
