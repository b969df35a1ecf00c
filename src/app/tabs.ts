/** The pages of the tabs. The build puts them into one file, so that the home page needs few requests. */
export { default as MoreHomePage } from '../account/MoreHomePage.vue'
export { default as DeviceList } from '../home/devices/DeviceList.vue'
export { default as HomePage } from '../home/HomePage.vue'
export { default as TabShell } from './TabShell.vue'
