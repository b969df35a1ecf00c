import { type Component, createApp } from 'vue'

/** For a component above all screens. Returns a function that mounts it on the first call. It is never removed. */
export function overlay(component: Component) {
  let isThere = false
  return () => {
    if (!isThere) createApp(component).mount(document.body.appendChild(document.createElement('div')))
    isThere = true
  }
}
