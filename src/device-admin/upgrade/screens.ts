export { default as TCPUpgrade } from './TCPUpgrade.vue'
