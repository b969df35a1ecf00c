// These imports come first: all others rely on the launch parameters and the size of a rem.
import { launch } from './platform/launch'
import './ui/rootFontSize'
import './ui/theme.css'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './app/App.vue'
import { createAppRouter } from './app/router'
import { loadTexts, locale } from './i18n'
import { env } from './platform/config'
import { installErrorReports, installLogging } from './platform/log'
import { safeText } from './platform/log/secrets'
import { setRenewal } from './platform/server/renewal'
import { session } from './platform/storage/local'
import { untilDone } from './platform/untilDone'
import { followNetwork } from './store/followPhone'
import { connectSession } from './store/session'

async function start() {
  installLogging()
  // Nothing is mounted before the texts are there. Until then `t` finds no text and returns the
  // bare key.
  await untilDone(() => loadTexts(launch.language))
  console.warn('env:', JSON.stringify(env))
  // The locale is logged beside the launch parameters because it can differ from the language in
  // them: "de-de" gives "en-us".
  console.warn('launch:', safeText(launch), locale())
  session.set('projectConfig', { ENV: env, CHANNEL_ID: env.channelId })

  const app = createApp(App)
  // Pinia has to be installed before a store is used outside a component, so this precedes the
  // calls below.
  app.use(createPinia())
  connectSession()
  // The import runs at the first renewal, which keeps that module out of the start.
  setRenewal(async () => (await import('./sign-in/renewLogin')).renewLogin())
  followNetwork()
  app.use(createAppRouter())
  installErrorReports(app)
  app.mount('#app')
}

start()
