import { dialectOf } from '../dialect'
import { remember } from '../memory'
import type { Entrance } from '../things'
import { createWorld } from '../world'
import { FlowingClock } from './flowingClock'
import { type PhoneModel, usualModel } from './launch'
import { asksWho, fillIn } from './loginForm'
import { openMemory } from './memoryStore'
import { WebView } from './webView'

/** A phone with a screen, in the world that this browser remembers. A new world begins today, or at the given time. */
export async function openPhone(wished: Partial<PhoneModel>, { start = Date.now(), terse = false } = {}) {
  const { memory, keep } = await openMemory()
  if (terse) dialectOf(memory).terse = true
  const time = remember(memory, 'time', () => ({ ahead: start - Date.now() }))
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
    /** Whether the app asks for a name and a password just now. */
    asksWho: () => asksWho(view.document),
    fillIn: (name: string, password: string) => fillIn(view.document, name, password),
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
