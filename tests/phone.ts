import {
  test as base,
  type ConsoleMessage,
  expect,
  type FrameLocator,
  type JSHandle,
  type Page,
} from '@playwright/test'
import type { Fault } from '../sim/faults'
import type { PhoneModel } from '../sim/page/launch'
import type { Entrance } from '../sim/things'
import type { World } from '../sim/world'
import { evening } from './evening'

/** The phone in a person's hand: the screen is touched, the world around it is asked. */
export class PhoneInHand {
  /** What the person sees and touches. */
  readonly screen: FrameLocator
  private readonly expected: RegExp[] = []
  private readonly errors: string[] = []
  private readonly unanswered = new Set<string>()

  constructor(
    protected readonly page: Page,
    read = (screen: FrameLocator) => screen,
  ) {
    this.screen = read(page.frameLocator('iframe'))
    page.on('pageerror', (error) => this.errors.push(String(error)))
    page.on('console', (line: ConsoleMessage) => line.type() === 'error' && this.errors.push(line.text()))
  }

  async open(wishes: Partial<PhoneModel> & { user?: string; closed?: '' }) {
    const world = { now: evening, ...(process.env.TERSE && { terse: '' }) }
    await this.page.goto(`${process.env.PHONE}?${new URLSearchParams({ ...world, ...wishes, bare: '' })}`)
    await this.page.waitForFunction(() => window.phone)
  }

  /** Runs in the phone's page, so `ask` can use only what it is given. */
  async world<T, Given>(ask: (world: World, given: Given) => T, given?: Given): Promise<Awaited<T>> {
    const world = (await this.page.evaluateHandle(() => window.phone?.world)) as JSHandle<World>
    return world.evaluate(ask as never, given) as Promise<Awaited<T>>
  }

  /** Closes the app for good and starts it again, by hand or from a push message. What was stored is still there. */
  restart = (entrance?: Entrance) => this.page.evaluate((entrance) => window.phone?.restart(entrance), entrance)

  /** Lets time pass at once, for the app, the devices and the server. */
  pass = (milliseconds: number) => this.page.evaluate((time) => window.phone?.pass(time), milliseconds)

  pressBack = () => this.world((world) => world.phone.pressBack())

  /** From now on, or for the next few questions, this goes wrong. */
  fault(name: string, fault: Fault, times?: number) {
    if (fault.silent || fault.lost) this.unanswered.add(name.startsWith('/') ? 'network/data' : name)
    return this.world(({ faults }, { name, fault, times }) => faults.set(name, fault, times), { name, fault, times })
  }

  /** An error on the console that belongs to this journey. */
  expectError = (text: RegExp) => this.expected.push(text)

  /** Nothing may be left over when a journey ends. */
  async leaveTidy() {
    const open = () => this.world((world) => [...world.phone.open.values()].map((topic) => topic.replace(/^\w+\//, '')))
    const forgotten = async () => (await open()).filter((topic) => !this.unanswered.has(topic))
    await expect.poll(forgotten, 'requests without an answer').toEqual([])
    expect(await this.world((world) => world.errors), 'what nobody in the simulated world knows').toEqual([])
    const surprises = this.errors.filter((error) => !this.expected.some((text) => text.test(error)))
    expect(surprises, 'errors of the page').toEqual([])
  }
}

interface Start {
  model: Partial<PhoneModel>
  /** Login name of somebody who has used this phone before; the app logs in by itself. */
  user: string
}

/** A journey: a person with a phone, in a world of their own. */
export const test = base.extend<Start & { phone: PhoneInHand }>({
  model: [{}, { option: true }],
  user: ['', { option: true }],
  phone: async ({ page, model, user }, use) => {
    const phone = new PhoneInHand(page)
    await phone.open({ ...model, user })
    await use(phone)
    await phone.leaveTidy()
  },
})

export { expect }
