import { type Component, createApp } from 'vue'

/** Puts a component over whatever screen is shown, for the rest of the run. */
export function attachOverlay(component: Component) {
  createApp(component).mount(document.body.appendChild(document.createElement('div')))
}
