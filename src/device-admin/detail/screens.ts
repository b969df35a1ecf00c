export { default as DeviceGuide } from '../guides/DeviceGuide.vue'
export { default as DeviceDetail } from './DeviceDetail.vue'
export { default as FirmwareUpdate } from './FirmwareUpdate.vue'
