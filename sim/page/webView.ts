import touchEmulator from '@vant/touch-emulator/dist/index.js?raw'
import type { Entrance } from '../things'
import type { World } from '../world'
import { fetchFor } from './fetch'
import type { FlowingClock } from './flowingClock'
import { launchAddress, type PhoneModel } from './launch'

/** Turns mouse events into touch events. */
function emulateTouch({ document }: Window) {
  const script = document.createElement('script')
  script.textContent = touchEmulator
  document.head.append(script)
}

const CARRIER = /^ios:dataReceived\?/i

/** Older iOS apps read the page's frames from the addresses of iframes that it adds. */
function readAddresses(page: Window & typeof globalThis, hear: (frame: string) => void) {
  const { append } = page.HTMLBodyElement.prototype
  page.HTMLBodyElement.prototype.append = function (...nodes) {
    const [carrier] = nodes
    if (carrier instanceof page.HTMLIFrameElement && CARRIER.test(carrier.src)) hear(carrier.src.replace(CARRIER, ''))
    else append.apply(this, nodes)
  }
}

/** The native app's web view: an iframe with the app, to which it gives phone, device kit, network and time. */
export class WebView {
  private frame: HTMLIFrameElement | undefined
  private stopTimers = () => {}
  private holdTimers = (_: boolean) => {}

  constructor(
    private readonly screen: HTMLElement,
    private readonly world: World,
    private readonly clock: FlowingClock,
  ) {
    world.phone.onChange(() => this.holdTimers(world.phone.holdsPage))
  }

  /** The app's document. */
  get document() {
    return this.frame?.contentDocument ?? undefined
  }

  /** Starts the app again. Only what the phone has stored is kept. */
  open(model: PhoneModel, entrance?: Entrance) {
    this.close()
    this.frame = document.createElement('iframe')
    this.frame.title = 'Velorenta'
    this.frame.src = launchAddress(model, entrance)
    this.screen.append(this.frame)
  }

  close() {
    this.stopTimers()
    this.frame?.remove()
    this.world.phone.visible = false
    sessionStorage.clear()
  }

  /** Called by the first line of the app's page, before any of its own scripts. */
  attach(page: Window & typeof globalThis) {
    this.stopTimers()
    const { stop, hold, ...timers } = this.clock.timersFor(page)
    this.stopTimers = stop
    this.holdTimers = hold
    const { phone, kit } = this.world
    phone.openPage(page)
    Object.assign(page, timers, { fetch: fetchFor(page, phone), tallorbase: kit.openPage() })
    if (/useURLIntercept=1/.test(page.location.search)) readAddresses(page, phone.hear)
    if (matchMedia('(pointer: fine)').matches) emulateTouch(page)
  }
}
