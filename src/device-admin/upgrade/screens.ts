export { default as DeviceUpgrade } from './DeviceUpgrade.vue'
