import type { Locator, Page } from '@playwright/test'
import { tab } from '../../tests/hand'
import { PhoneInHand } from '../../tests/phone'
import { coveredBy, isAtTop, settle, tellTouched } from './screen'

const SECOND = 1000
const MINUTE = 60 * SECOND

/** What an earlier person on this page has listened to. */
const HEARD = ['pageerror', 'console', 'request', 'requestfinished', 'requestfailed']

/** Somebody has waited long enough for what they wanted to see or to tap. */
export class GaveUp extends Error {}

/** What a screen is known by, and what the person does there. */
export type Step = [sight: Locator, act: () => Promise<unknown>]

/** As a person would call it. */
const nameOf = (what: Locator) => String(what).replace("locator('iframe').contentFrame().", '')

/**
 * Somebody with a phone, who waits as long as people do. Time passes in a moment while they wait, and only then: never
 * while the page still loads or moves.
 */
export class Person extends PhoneInHand {
  readonly exceptions: string[] = []
  /** Milliseconds until they give up. */
  patience = 2 * MINUTE
  private loading = 0

  constructor(page: Page) {
    for (const event of HEARD) page.removeAllListeners(event)
    super(page)
    page.on('pageerror', ({ message }) => this.exceptions.push(message))
    page.on('console', (line) => {
      // Vue hands on what a component throws.
      const exception = line.type() === 'error' && /^\w*Error: (.*)/.exec(line.text())
      if (exception) this.exceptions.push(exception[1])
    })
    page.on('request', () => this.loading++)
    page.on('requestfinished', () => this.loading--)
    page.on('requestfailed', () => this.loading--)
  }

  button = (name: string | RegExp) => this.screen.getByRole('button', { name, exact: true })

  sees = (what: Locator, patience?: number) => this.until(nameOf(what), () => what.first().isVisible(), patience)

  async canSee(what: Locator) {
    await this.settles()
    return what.first().isVisible()
  }

  /** A button by its name, or whatever can be touched. A question that lies over it is declined first. */
  async taps(what: Locator | string, patience?: number) {
    const wanted = (typeof what === 'string' ? this.button(what) : what).first()
    const hasTapped = async () => {
      const touched = (await wanted.isVisible()) && (await wanted.evaluate(tellTouched))
      if (touched === 'a dialog') await this.declines()
      if (touched !== 'itself') return false
      // Something may come in between.
      return wanted.tap().then(
        () => true,
        () => false,
      )
    }
    await this.until(nameOf(wanted), hasTapped, patience)
  }

  async checks(box: Locator) {
    await this.sees(box)
    if (!(await box.isChecked())) await this.taps(box)
  }

  /** Goes on from the step whose screen they see. */
  async follows(way: Step[]) {
    await this.settles()
    const seen = await Promise.all(way.map(([sight]) => sight.first().isVisible()))
    for (const [sight, act] of way.slice(Math.max(0, seen.indexOf(true)))) {
      await this.sees(sight)
      await act()
    }
  }

  async fills(what: Locator, text: string) {
    await this.sees(what)
    await what.first().fill(text)
  }

  /** Until nothing is on its way to the screen. */
  async settles() {
    do await this.app.evaluate(settle)
    while (this.loading > 0)
  }

  /** Whatever is under way arrives, or never does. What comes may load more, so the time passes in steps. */
  async waits(milliseconds = 2 * MINUTE) {
    const steps = 6
    for (let step = 0; step < steps; step++) {
      await this.settles()
      await this.pass(milliseconds / steps)
    }
    await this.settles()
  }

  /** Back to a tab, or to the start board. The back key may close the app on the way. */
  async returns() {
    if (await this.world(({ phone }) => phone.closed)) await this.restart()
    for (let screens = 0; screens < 9; screens++) {
      await this.settles()
      if (!(await this.declines())) {
        if (await this.app.evaluate(isAtTop)) return
        await this.pressBack()
      }
      await this.pass(SECOND)
    }
  }

  /** Whatever is still on its way finds them elsewhere. */
  async leaves() {
    await this.returns()
    const elsewhere = tab(this, 'Me')
    if (await this.canSee(elsewhere)) await this.taps(elsewhere)
  }

  takesPicture = (path: string) => this.page.screenshot({ path })

  /** What lies over the screen and leaves nothing to tap. */
  cover = () => this.app.evaluate(coveredBy)

  /** The page that the phone shows. */
  private get app() {
    return this.screen.locator('html')
  }

  /** Taps beside a dialog, and where that doesn't close it, declines what it asks. */
  private async declines() {
    const dialog = this.screen.getByRole('dialog')
    const isOpen = await dialog.first().isVisible()
    if (isOpen) await this.page.touchscreen.tap(1, 1)
    await this.settles()
    const button = dialog.getByRole('button').first()
    if (await button.isVisible()) await button.tap()
    return isOpen
  }

  /** Waits for whatever can become true. */
  async until(what: string, isTrue: () => Promise<boolean>, patience = this.patience) {
    for (let waited = 0, step = 100; ; waited += step, step *= 2) {
      await this.settles()
      if (await isTrue()) return
      if (waited > patience) throw new GaveUp(what)
      await this.pass(step)
    }
  }
}
