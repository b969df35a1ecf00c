export { default as HelpCenter } from './HelpCenter.vue'
export { default as HelpCenterDetail } from './HelpCenterDetail.vue'
export { default as License } from './License.vue'
export { default as Setting } from './Setting.vue'
