export { default as SetMonitorDuration } from './SetMonitorDuration.vue'
