import './controls.css'
import { createApp } from 'vue'
import type { SimulatedPhone } from '../openPhone'
import RoomPanel from './RoomPanel.vue'

/** Shows the panel with which a person controls the simulated world. */
export const showControls = (phone: SimulatedPhone) => createApp(RoomPanel, { phone }).mount('#controls')
