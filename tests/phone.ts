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

/** A simulated phone for tests: touch its screen, and read or change the world around it. */
export class PhoneInHand {
  /** The app's page. */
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

  /** Runs `ask` in the phone's page, so it can use only its arguments. */
  async world<T, Given>(ask: (world: World, given: Given) => T, given?: Given): Promise<Awaited<T>> {
    const world = (await this.page.evaluateHandle(() => window.phone?.world)) as JSHandle<World>
    return world.evaluate(ask as never, given) as Promise<Awaited<T>>
  }

  /** Closes the app and starts it again, by hand or from a push message. Stored data is kept. */
  restart = (entrance?: Entrance) => this.page.evaluate((entrance) => window.phone?.restart(entrance), entrance)

  /** Jumps ahead in time: the app, the devices and the server. */
  pass = (milliseconds: number) => this.page.evaluate((time) => window.phone?.pass(time), milliseconds)

  pressBack = () => this.world((world) => world.phone.pressBack())

  /** Sets a fault for the next `times` requests, or for all. */
  fault(name: string, fault: Fault, times?: number) {
    if (fault.silent || fault.lost) this.unanswered.add(name.startsWith('/') ? 'network/data' : name)
    return this.world(({ faults }, { name, fault, times }) => faults.set(name, fault, times), { name, fault, times })
  }

  /** Allows an error on the console that this journey causes. */
  expectError = (text: RegExp) => this.expected.push(text)

  /** Checks at the end of a journey that there are no open requests and no unexpected errors. */
  async checkNothingLeft() {
    const open = () => this.world((world) => [...world.phone.open.values()].map((topic) => topic.replace(/^\w+\//, '')))
    const forgotten = async () => (await open()).filter((topic) => !this.unanswered.has(topic))
    await expect.poll(forgotten, 'requests without an answer').toEqual([])
    expect(await this.world((world) => world.errors), 'requests that the simulated world doesn’t know').toEqual([])
    const surprises = this.errors.filter((error) => !this.expected.some((text) => text.test(error)))
    expect(surprises, 'errors of the page').toEqual([])
  }
}

interface Start {
  model: Partial<PhoneModel>
  /** The login name of the phone's user. The app logs in by itself. */
  user: string
}

/** A journey: a user with a phone. Each has its own simulated world. */
export const test = base.extend<Start & { phone: PhoneInHand }>({
  model: [{}, { option: true }],
  user: ['', { option: true }],
  phone: async ({ page, model, user }, use) => {
    const phone = new PhoneInHand(page)
    await phone.open({ ...model, user })
    await use(phone)
    await phone.checkNothingLeft()
  },
})

export { expect }
