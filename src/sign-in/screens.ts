export { default as FindPassword } from './FindPassword.vue'
export { default as LogIn } from './LogIn.vue'
export { default as SignUp } from './SignUp.vue'
