import type { Locator, Page } from '@playwright/test'
import { MS_PER_MINUTE, MS_PER_SECOND } from '../../sim/units'
import { tab } from '../../tests/hand'
import { PhoneInHand } from '../../tests/phone'
import { coveredBy, isAtTop, settle, tellTouched } from './screen'

/** Listeners that an earlier `Person` on this page may have left. */
const EVENTS = ['pageerror', 'console', 'request', 'requestfinished', 'requestfailed']

/** The person has waited too long for something to see or to tap. */
export class GaveUp extends Error {}

/** An element that identifies a screen, and what the person does there. */
export type Step = [sight: Locator, act: () => Promise<unknown>]

/** The locator in a readable form. */
const nameOf = (what: Locator) => String(what).replace("locator('iframe').contentFrame().", '')

/**
 * A user who waits as long as real users do. The simulated time jumps ahead only while the person waits, never while
 * the page loads or moves.
 */
export class Person extends PhoneInHand {
  readonly exceptions: string[] = []
  /** How long the person waits for something, in milliseconds. */
  patience = 2 * MS_PER_MINUTE
  private loading = 0

  constructor(page: Page) {
    for (const event of EVENTS) page.removeAllListeners(event)
    super(page)
    page.on('pageerror', ({ message }) => this.exceptions.push(message))
    page.on('console', (line) => {
      // Vue logs the exceptions of components.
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

  /** Taps a button by its name, or any element. A dialog above it is declined first. */
  async taps(what: Locator | string, patience?: number) {
    const wanted = (typeof what === 'string' ? this.button(what) : what).first()
    const hasTapped = async () => {
      if (!(await wanted.isVisible())) return false
      // It may go in this moment. Then look again.
      const touched = await wanted.evaluate(tellTouched, undefined, { timeout: 500 }).catch(() => 'nothing')
      if (touched === 'a dialog') await this.declines()
      if (touched !== 'itself') return false
      // Something may cover it in this moment. Then try again.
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

  /** Continues from the step whose screen is visible. */
  async follows(steps: Step[]) {
    await this.settles()
    const seen = await Promise.all(steps.map(([sight]) => sight.first().isVisible()))
    for (const [sight, act] of steps.slice(Math.max(0, seen.indexOf(true)))) {
      await this.sees(sight)
      await act()
    }
  }

  async fills(what: Locator, text: string) {
    await this.sees(what)
    await what.first().fill(text)
  }

  /** Waits until the page has loaded everything and nothing moves. */
  async settles() {
    do await this.app.evaluate(settle)
    while (this.loading > 0)
  }

  /**
   * Lets time pass until all open requests are answered or have timed out. In steps, since an answer may start new
   * requests.
   */
  async waits(milliseconds = 2 * MS_PER_MINUTE) {
    const steps = 6
    for (let step = 0; step < steps; step++) {
      await this.settles()
      await this.pass(milliseconds / steps)
    }
    await this.settles()
  }

  /** Goes back to a tab or to the start board. If that closes the app, it is opened again. */
  async returns() {
    if (await this.world(({ phone }) => phone.closed)) await this.restart()
    for (let screens = 0; screens < 9; screens++) {
      await this.settles()
      if (!(await this.declines())) {
        if (await this.app.evaluate(isAtTop)) return
        await this.pressBack()
      }
      await this.pass(MS_PER_SECOND)
    }
  }

  /** Goes to another tab, so that late answers arrive on another screen. */
  async leaves() {
    await this.returns()
    const elsewhere = tab(this, 'Me')
    if (await this.canSee(elsewhere)) await this.taps(elsewhere)
  }

  takesPicture = (path: string) => this.page.screenshot({ path })

  /** The text of a layer that covers the whole screen, or ''. */
  cover = () => this.app.evaluate(coveredBy)

  /** The page that the phone shows. */
  private get app() {
    return this.screen.locator('html')
  }

  /** Taps beside a dialog. If that doesn't close it, taps its first button. */
  private async declines() {
    const dialog = this.screen.getByRole('dialog')
    const isOpen = await dialog.first().isVisible()
    if (isOpen) await this.page.touchscreen.tap(1, 1)
    await this.settles()
    const button = dialog.getByRole('button').first()
    if (await button.isVisible()) await button.tap()
    return isOpen
  }

  /** Waits until a condition is true. */
  async until(what: string, isTrue: () => Promise<boolean>, patience = this.patience) {
    for (let waited = 0, step = 100; ; waited += step, step *= 2) {
      await this.settles()
      if (await isTrue()) return
      if (waited > patience) throw new GaveUp(what)
      await this.pass(step)
    }
  }
}
