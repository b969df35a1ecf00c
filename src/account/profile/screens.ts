export { default as PersonInfo } from './PersonInfo.vue'
