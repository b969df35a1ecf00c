import './page.css'
import { createWorld, remember, type World } from '../world'
import { FlowingClock } from './flowingClock'
import { knowUser } from './knownUser'
import { type Entrance, type PhoneModel, usualModel } from './launch'
import { openMemory } from './memoryStore'
import { WebView } from './webView'

declare global {
  interface Window {
    /** For the app's page, for journeys and for whoever has the console open. */
    phone?: SimulatedPhone
  }
}

async function openPhone(wished: Partial<PhoneModel>) {
  const { memory, keep } = await openMemory()
  const time = remember(memory, 'time', () => ({ ahead: 0 }))
  const model = Object.assign(
    remember(memory, 'model', () => ({ ...usualModel })),
    wished,
  )
  const clock = new FlowingClock(Date.now() + time.ahead)
  const world = createWorld(clock, memory)
  const view = new WebView(document.getElementById('screen') as HTMLElement, world, clock)
  return {
    world,
    model,
    attach: (page: Window & typeof globalThis) => view.attach(page),
    restart(entrance?: Entrance) {
      keep()
      view.open(model, entrance)
    },
    pass(milliseconds: number) {
      time.ahead += milliseconds
      return clock.pass(milliseconds)
    },
    /** Another phone, nobody signed in, no nights: as on the first day. */
    async renew() {
      view.close()
      localStorage.clear()
      for (const part of Object.keys(memory)) delete memory[part]
      await keep()
      location.reload()
    },
  }
}

export type SimulatedPhone = Awaited<ReturnType<typeof openPhone>>
export type { World }

/** The address may ask for another phone, for somebody who has used it before, and for one without the controls beside it. */
const { bare, user, ...wished } = Object.fromEntries(new URLSearchParams(location.search))
const phone = await openPhone(wished)
window.phone = phone
if (user) knowUser(phone.world, user)
phone.restart()
if (bare === undefined) import('./controls').then(({ showControls }) => showControls(phone))
