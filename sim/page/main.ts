import './page.css'
import { createWorld, remember, type World } from '../world'
import { FlowingClock } from './flowingClock'
import { type PhoneModel, usualModel } from './launch'
import { openMemory } from './memoryStore'
import { WebView } from './webView'

declare global {
  interface Window {
    /** For the app's page and for tests. */
    phone?: SimulatedPhone
  }
}

/** The phone that the page's address asks for; "bare" is one without the controls beside it. */
const wishes = new URLSearchParams(location.search)

async function openPhone() {
  const { memory, keep, clear } = await openMemory()
  const time = remember(memory, 'time', () => ({ ahead: 0 }))
  const model = remember(memory, 'model', (): PhoneModel => ({ ...usualModel }))
  Object.assign(model, Object.fromEntries(wishes))
  const clock = new FlowingClock(Date.now() + time.ahead)
  const world = createWorld(clock, memory)
  const view = new WebView(document.getElementById('screen') as HTMLElement, world, clock)
  addEventListener('pagehide', () => {
    time.ahead = clock.now() - Date.now()
    keep()
  })
  return {
    world,
    model,
    attach: (page: Window & typeof globalThis) => view.attach(page),
    restart: () => view.open(model),
    pass: (milliseconds: number) => clock.pass(milliseconds),
    /** Another phone, another account, no nights: as on the first day. */
    async renew() {
      await clear()
      localStorage.clear()
      for (const part of Object.keys(memory)) delete memory[part]
      location.reload()
    },
  }
}

export type SimulatedPhone = Awaited<ReturnType<typeof openPhone>>
export type { World }

document.documentElement.classList.toggle('bare', wishes.has('bare'))
wishes.delete('bare')
window.phone = await openPhone()
window.phone.restart()
