import type { RouteRecordRaw } from 'vue-router'

const login = () => import('./login/screens')
const friends = () => import('./friends/screens')
const profile = () => import('./profile/screens')
const reminders = () => import('./reminders/screens')
const sharing = () => import('./sharing/screens')
const settings = () => import('./settings/screens')

export const routes: RouteRecordRaw[] = [
  { path: '/UserAccount', component: () => login().then((group) => group.UserAccount) },
  { path: '/ChangePassword', component: () => login().then((group) => group.ChangePassword) },
  { path: '/BindAccount', component: () => login().then((group) => group.BindAccount) },
  { path: '/personInfo', name: 'PersonInfo', component: () => profile().then((group) => group.PersonInfo) },

  { path: '/FriendList', component: () => friends().then((group) => group.FriendList) },
  { path: '/SearchFriend', component: () => friends().then((group) => group.SearchFriend) },
  { path: '/FriendRequest', component: () => friends().then((group) => group.FriendRequest) },
  { path: '/FriendDetail', component: () => friends().then((group) => group.FriendDetail) },

  { path: '/notification', component: () => reminders().then((group) => group.Notification) },
  // No screen links to these two. The phone opens them.
  { path: '/sleepPush', component: () => reminders().then((group) => group.SleepPush) },
  { path: '/sleepReminder', component: () => reminders().then((group) => group.SleepReminder) },

  { path: '/sharemanager', name: 'ShareManager', component: () => sharing().then((group) => group.ShareManager) },
  { path: '/sharedevice', name: 'ShareDevice', component: () => sharing().then((group) => group.ShareDevice) },
  { path: '/sharedata', name: 'ShareData', component: () => sharing().then((group) => group.ShareData) },

  { path: '/Setting', component: () => settings().then((group) => group.Setting) },
  { path: '/license', component: () => settings().then((group) => group.License) },
  // No screen links to it. The phone opens it.
  { path: '/HelpCenter', component: () => settings().then((group) => group.HelpCenter) },
  {
    path: '/HelpCenterDetail',
    name: 'HelpCenterDetail',
    component: () => settings().then((group) => group.HelpCenterDetail),
  },
]
