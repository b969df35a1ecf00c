/** A new one is met as other beds on Wi-Fi are. */
export { default } from '../wifiMonitors/onboarding'
