import { type Component, createApp } from 'vue'

/** For what lies over whatever screen is shown. What this answers puts it there, once and for the rest of the run. */
export function overlay(component: Component) {
  let isThere = false
  return () => {
    if (!isThere) createApp(component).mount(document.body.appendChild(document.createElement('div')))
    isThere = true
  }
}
