export { default as UserHeightWeight } from './UserHeightWeight.vue'
export { default as UserInfo } from './UserInfo.vue'
export { default as Welcome } from './Welcome.vue'
