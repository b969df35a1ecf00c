/** The motion bed is added like other beds on Wi-Fi. */
export { default } from '../wifiMonitors/onboarding'
