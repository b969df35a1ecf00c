export { default as BindAccount } from './BindAccount.vue'
export { default as ChangePassword } from './ChangePassword.vue'
export { default as UserAccount } from './UserAccount.vue'
