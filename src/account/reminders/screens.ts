export { default as Notification } from './Notification.vue'
export { default as SleepPush } from './SleepPush.vue'
export { default as SleepReminder } from './SleepReminder.vue'
