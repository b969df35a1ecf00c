/*
 * Maps the addresses of the account, friend, reminder, sharing and settings screens to their
 * components. createAppRouter joins this list with those of the other areas. The components are
 * dynamic imports, so a screen's code loads when it is first visited, and a failed load ends in
 * that router's onError. None of these routes sets meta.isPublic, so the router's guard sends them
 * to /start while isClosed() is true.
 */
import type { RouteRecordRaw } from 'vue-router'

/**
 * Callers such as useSharing and useAskedBed navigate with these paths as plain strings, so a
 * renamed path has to be changed there as well.
 */
export const routes: RouteRecordRaw[] = [
  { path: '/UserAccount', component: () => import('./login/UserAccount.vue') },
  { path: '/ChangePassword', component: () => import('./login/ChangePassword.vue') },
  { path: '/BindAccount', component: () => import('./login/BindAccount.vue') },
  { path: '/personInfo', name: 'PersonInfo', component: () => import('./profile/PersonInfo.vue') },

  { path: '/FriendList', component: () => import('./friends/FriendList.vue') },
  { path: '/SearchFriend', component: () => import('./friends/SearchFriend.vue') },
  { path: '/FriendRequest', component: () => import('./friends/FriendRequest.vue') },
  { path: '/FriendDetail', component: () => import('./friends/FriendDetail.vue') },

  { path: '/notification', component: () => import('./reminders/Notification.vue') },
  // No screen links to these two. The phone opens them.
  { path: '/sleepPush', component: () => import('./reminders/SleepPush.vue') },
  { path: '/sleepReminder', component: () => import('./reminders/SleepReminder.vue') },

  { path: '/sharemanager', name: 'ShareManager', component: () => import('./sharing/ShareManager.vue') },
  { path: '/sharedevice', name: 'ShareDevice', component: () => import('./sharing/ShareDevice.vue') },
  { path: '/sharedata', name: 'ShareData', component: () => import('./sharing/ShareData.vue') },

  { path: '/Setting', component: () => import('./settings/Setting.vue') },
  { path: '/license', component: () => import('./settings/License.vue') },
  // No screen links to it. The phone opens it.
  { path: '/HelpCenter', component: () => import('./settings/HelpCenter.vue') },
  {
    path: '/HelpCenterDetail',
    name: 'HelpCenterDetail',
    component: () => import('./settings/HelpCenterDetail.vue'),
  },
]
