import { mount } from '@vue/test-utils'
import { getActivePinia, type Pinia } from 'pinia'
import { afterEach } from 'vitest'
import App from '../src/app/App.vue'
import { createAppRouter } from '../src/app/router'
import { letGoOfDevices } from '../src/devices/capabilities/controlsOf'
import { loadTexts } from '../src/i18n'
import { followNetwork } from '../src/store/followPhone'
import { pass } from './world'

// For unit tests of whole screens: the app, opened for the user who has logged in.

export const router = createAppRouter()
let app: ReturnType<typeof mount> | undefined

export async function openScreens() {
  localStorage.setItem('agree_license', '1')
  await loadTexts('en-us')
  followNetwork()
  await router.push('/start')
  app = mount(App, { global: { plugins: [getActivePinia() as Pinia, router] }, attachTo: document.body })
  return app
}

/** Closes the app within the test, so that its last requests don't reach the next one. */
afterEach(async () => {
  await router.replace('/start')
  app?.unmount()
  letGoOfDevices()
  await pass(60_000)
})
