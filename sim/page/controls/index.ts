import './controls.css'
import { createApp } from 'vue'
import type { SimulatedPhone } from '../openPhone'
import RoomPanel from './RoomPanel.vue'

/** Everything that a person needs to play the world around the app. */
export const showControls = (phone: SimulatedPhone) => createApp(RoomPanel, { phone }).mount('#controls')
