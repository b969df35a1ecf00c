export { default as SetMonitorDevice } from './SetMonitorDevice.vue'
export { default as SetSleepAidDevice } from './SetSleepAidDevice.vue'
