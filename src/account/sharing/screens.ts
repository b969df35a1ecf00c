export { default as ShareData } from './ShareData.vue'
export { default as ShareDevice } from './ShareDevice.vue'
export { default as ShareManager } from './ShareManager.vue'
