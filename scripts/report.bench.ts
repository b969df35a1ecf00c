import type { Frame, Page } from '@playwright/test'
import { expect, test } from '../tests/phone'

test.use({ user: 'anna@example.com' })

const ROUNDS = 20

interface Chart {
  setOption: (...given: unknown[]) => void
  dispose: () => void
}

declare global {
  interface Window {
    /** Resolves when all changes so far are painted. */
    painted: () => Promise<void>
    /** When the app received the latest night. */
    answeredAt: number
    /** The chart library that the app has loaded, and all charts that it has drawn. */
    chartKit: { init: (...given: unknown[]) => Chart }
    charts: { given: unknown[]; width: number; height: number }[]
    /** For each tap: milliseconds to the next paint. */
    taps: number[]
  }
}

async function appOf(page: Page) {
  const frame = await page.waitForSelector('iframe')
  const app = (await frame.contentFrame()) as Frame
  await app.evaluate(() => {
    // The test runner reads the console, which would take time.
    console.log = () => {}
    window.painted = () =>
      new Promise((resolve) => {
        requestAnimationFrame(() => {
          const { port1, port2 } = new MessageChannel()
          port1.onmessage = () => resolve()
          port2.postMessage(undefined)
        })
      })
  })
  return app
}

/** Makes the browser as slow as a phone of some years ago. */
async function slowDown(page: Page) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })
}

/**
 * Delays each answer to the begin of a frame, so that the wait for the next frame is always the same. Also records all
 * charts that the page draws.
 */
const watch = (app: Frame) =>
  app.evaluate(async () => {
    const ask = window.fetch
    window.fetch = async (...question) => {
      const reply = await ask(...question)
      if (!String(question[0]).includes('/h5/query')) return reply
      const text = await reply.text()
      await window.painted()
      window.answeredAt = performance.now()
      return new Response(text)
    }
    const files = performance.getEntriesByType('resource').map(({ name }) => name)
    window.chartKit = await import(/* @vite-ignore */ files.find((name) => name.includes('/library-')) as string)
    const chart = window.chartKit.init(document.createElement('div'), null, { width: 1, height: 1 })
    const charts = Object.getPrototypeOf(chart)
    const { setOption } = charts
    charts.setOption = function (...given: unknown[]) {
      window.charts.push({ given, width: this.getWidth(), height: this.getHeight() })
      return setOption.apply(this, given)
    }
    chart.dispose()
  })

/** Milliseconds from the server's answer to the drawn page, or from a tap on all cards to their charts. */
const drawReport = (app: Frame, measured: 'page' | 'cards') =>
  app.evaluate(async (measured) => {
    const find = (selector: string) => document.querySelector<HTMLElement>(selector)
    const all = (selector: string) => document.querySelectorAll<HTMLElement>(selector)
    const until = async (found: () => unknown) => {
      while (!found()) await window.painted()
    }
    window.answeredAt = 0
    window.charts = []
    await until(() => find('.report-rows .name'))
    find('.report-rows .name')?.click()
    await until(() => window.answeredAt && find('.report-chart canvas'))
    let time = performance.now() - window.answeredAt
    if (measured === 'cards') {
      await new Promise((rest) => setTimeout(rest, 300))
      await window.painted()
      window.charts = []
      const tapped = performance.now()
      const closed = all('.report-card .toggle')
      for (const card of closed) card.click()
      await until(() => all('.report-chart canvas').length > closed.length)
      time = performance.now() - tapped
    }
    history.back()
    await until(() => !find('.report-chart'))
    return time
  }, measured)

/** Milliseconds for the same charts with only the library. */
const drawAlone = (app: Frame) =>
  app.evaluate(async () => {
    const charts = window.charts.slice()
    const page = document.createElement('div')
    page.style.cssText = 'position: fixed; inset: 0; z-index: 999'
    for (const { width, height } of charts) {
      page.insertAdjacentHTML('beforeend', `<div style="width: ${width}px; height: ${height}px"></div>`)
    }
    document.body.append(page)
    await window.painted()
    const start = performance.now()
    const drawn = charts.map(({ given }, place) => {
      const chart = window.chartKit.init(page.children[place])
      chart.setOption(...given)
      return chart
    })
    await window.painted()
    const time = performance.now() - start
    for (const chart of drawn) chart.dispose()
    page.remove()
    return time
  })

const median = (times: number[]) => [...times].sort((one, other) => one - other)[Math.floor(times.length / 2)]

/** Measures both in turns, so that other load on the machine slows both. */
async function compare(app: Frame, measured: 'page' | 'cards') {
  const [ours, alone]: number[][] = [[], []]
  for (let round = 0; round < ROUNDS; round++) {
    ours.push(await drawReport(app, measured))
    alone.push(await drawAlone(app))
  }
  return { ours: median(ours), alone: median(alone) }
}

/** The screen has to be high enough for the charts, since only visible ones are drawn. */
const HEIGHT = { page: 1400, cards: 4200 }

test('a report is drawn almost as fast as its charts alone', async ({ phone, page }) => {
  const { screen } = phone
  await screen.getByText('Daily Report').tap()
  await screen.locator('.report-chart').first().scrollIntoViewIfNeeded()
  await screen.locator('.report-chart canvas').waitFor()
  await screen.getByRole('button', { name: 'Back' }).tap()
  const app = await appOf(page)
  await watch(app)
  await slowDown(page)
  await page.setViewportSize({ width: 375, height: HEIGHT.page })
  const first = await compare(app, 'page')
  await page.setViewportSize({ width: 375, height: HEIGHT.cards })
  const cards = await compare(app, 'cards')
  const told = ({ ours, alone }: typeof first) => `${ours.toFixed()} ms; the library alone: ${alone.toFixed()} ms`
  console.log(`from the server's answer to the page with its chart: ${told(first)}`)
  console.log(`from a tap on all cards to their charts: ${told(cards)}`)
  expect.soft(first.ours - first.alone).toBeLessThan(50)
  expect.soft(cards.ours / cards.alone).toBeLessThan(1.3)
})

/** Uses the browser's own measurement from tap to next paint. It doesn't report times under 16 ms. */
const watchTaps = (app: Frame) =>
  app.evaluate(() => {
    window.taps = []
    new PerformanceObserver((list) => {
      for (const { name, duration } of list.getEntries()) if (name === 'click') window.taps.push(duration)
    }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit)
  })

/**
 * The limit for a tap that does almost nothing, in milliseconds. If it takes longer the machine is too busy to measure.
 */
const QUIET = 32

test('the page reacts to each tap within 50 ms', async ({ phone, page }) => {
  test.setTimeout(300_000)
  const { screen } = phone
  const tap = (name: string) => screen.getByRole('button', { name, exact: true }).tap()
  const taps: Record<string, () => Promise<void>> = {
    // The minimum on this machine: a tap that does almost nothing.
    'a bare button': () => tap('bare'),
    'open the report': () => screen.getByText('Daily Report').tap(),
    'previous night': () => tap('Previous Night'),
    'open a card': () => tap('Heart Rate'),
    'read a chart': () => screen.locator('.report-chart').last().tap(),
    'explain a card': () => screen.getByRole('button', { name: 'What Is It?' }).last().tap(),
    'close the explanation': () => tap('confirm'),
    'close a card': () => tap('Heart Rate'),
    'open the calendar': () => tap('Select Your Reports'),
    'newest night': () => tap('Recent'),
    'open the month': () => tap('Month'),
    'open a card of the month': () => tap('Sleep Regularity'),
    'read the month’s chart': () => screen.locator('.report-chart').tap(),
    'next month': () => tap('Next Month'),
    'open the week': () => tap('Week'),
    'open the night': () => tap('Day'),
    'go back': () => tap('Back'),
  }
  await expect(screen.getByText('Daily Report')).toBeVisible()
  await slowDown(page)
  const app = await appOf(page)
  await watchTaps(app)
  await app.evaluate(() => {
    const button = document.createElement('button')
    button.textContent = 'bare'
    button.style.cssText = 'position: fixed; top: 50%; left: 0; z-index: 999; width: 12px; padding: 0; overflow: hidden'
    button.onclick = () => button.classList.toggle('is-plain')
    button.className = 'qv-button'
    document.body.append(button)
  })
  const times: Record<string, number[]> = {}
  for (let round = 0; round < 5; round++) {
    for (const [name, touch] of Object.entries(taps)) {
      // Wait until the effects of the last tap have ended.
      await page.waitForTimeout(1000)
      await app.evaluate(() => window.taps.splice(0))
      await touch()
      await page.waitForTimeout(300)
      const measured = await app.evaluate(() => window.taps.splice(0))
      times[name] = [...(times[name] ?? []), Math.max(0, ...measured)]
    }
  }
  const medians = Object.entries(times).map(([name, measured]) => [name, median(measured)] as const)
  for (const [name, time] of medians) console.log(`${name}: ${time} ms`)
  test.skip(median(times['a bare button']) > QUIET, 'The machine is too busy to measure.')
  for (const [name, time] of medians) expect.soft(time, name).toBeLessThan(50)
})
