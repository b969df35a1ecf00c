export { default as LogIn } from './LogIn.vue'
