import touchEmulator from '@vant/touch-emulator/dist/index.js?raw'
import type { World } from '../world'
import { fetchFor } from './fetch'
import type { FlowingClock } from './flowingClock'
import { launchAddress, type PhoneModel } from './launch'

/** A mouse plays the finger. */
function emulateTouch({ document }: Window) {
  const script = document.createElement('script')
  script.textContent = touchEmulator
  document.head.append(script)
}

/** The native app's web view: a frame with the app, which finds phone, device kit, network and time around it. */
export class WebView {
  private frame: HTMLIFrameElement | undefined
  private stopTimers = () => {}

  constructor(
    private readonly screen: HTMLElement,
    private readonly world: World,
    private readonly clock: FlowingClock,
  ) {}

  /** Starts the app anew, as after it was closed for good: only what the phone stores is left. */
  open(model: PhoneModel, more?: Record<string, string>, route?: string) {
    this.close()
    this.frame = document.createElement('iframe')
    this.frame.title = 'Velorenta'
    this.frame.src = launchAddress(model, more, route)
    this.screen.append(this.frame)
  }

  close() {
    this.stopTimers()
    this.frame?.remove()
    sessionStorage.clear()
  }

  /** Called by the first line of the app's page, before any of its own scripts. */
  attach(page: Window & typeof globalThis) {
    this.stopTimers()
    const { stop, ...timers } = this.clock.timersFor(page)
    this.stopTimers = stop
    Object.assign(page, timers, { fetch: fetchFor(page, this.world), tallorbase: this.world.kit.page })
    this.world.phone.openPage(page)
    if (matchMedia('(pointer: fine)').matches) emulateTouch(page)
  }
}
