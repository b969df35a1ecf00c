export { default as UserAccount } from './UserAccount.vue'
