export { default as DeviceDetail } from './DeviceDetail.vue'
export { default as FirmwareUpdate } from './FirmwareUpdate.vue'
