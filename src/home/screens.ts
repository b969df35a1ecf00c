export { default as MoreHomePage } from '../account/MoreHomePage.vue'
export { default as TabShell } from '../shell/TabShell.vue'
export { default as DeviceList } from './DeviceList.vue'
export { default as HomePage } from './HomePage.vue'
