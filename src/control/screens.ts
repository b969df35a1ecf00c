export { default as AlarmPage } from './alarms/AlarmPage.vue'
export { default as AlarmSound } from './alarms/AlarmSound.vue'
export { default as ControlPage } from './ControlPage.vue'
