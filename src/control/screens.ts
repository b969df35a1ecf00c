export { default as ControlPage } from './ControlPage.vue'
