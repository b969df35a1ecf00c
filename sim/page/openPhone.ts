import { dialectOf } from '../dialect'
import { remember } from '../memory'
import type { Entrance } from '../things'
import { createWorld } from '../world'
import { FlowingClock } from './flowingClock'
import { knowUser } from './knownUser'
import { type PhoneModel, usualModel } from './launch'
import { asksWho, fillIn } from './loginForm'
import { openMemory } from './memoryStore'
import { WebView } from './webView'

/** Opens a phone with a screen, in the world that this browser has stored. A new world starts now, or at `start`. */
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
    /** Fills in the form on the log-in page. On any other page the app starts again, logged in. */
    logIn(name: string, password: string) {
      if (asksWho(view.document)) return fillIn(view.document, name, password)
      knowUser(world, name)
      this.restart()
    },
    attach: (page: Window & typeof globalThis) => view.attach(page),
    restart(entrance?: Entrance) {
      keep()
      view.open(model, entrance)
    },
    pass(milliseconds: number) {
      time.ahead += milliseconds
      return clock.pass(milliseconds)
    },
    /** Stops a jump in time. */
    stopTime() {
      clock.stop()
      time.ahead = clock.now() - Date.now()
    },
    /** Deletes the stored world and the app's storage, and starts again. */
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
