import type { Frame, Page } from '@playwright/test'
import type { DailyHistoryEntry } from '../src/platform/server/reportRecords'
import { expect, test } from '../tests/phone'

test.use({ user: 'anna@example.com' })

const ROUNDS = 20

declare global {
  interface Window {
    /** Resolves when what has been changed by now is on the screen. */
    painted: () => Promise<void>
    /** When the app had the last night in hand, and the night. */
    answeredAt: number
    night: DailyHistoryEntry
    /** Milliseconds from each tap to the next paint. */
    taps: number[]
  }
}

async function appOf(page: Page) {
  const frame = await page.waitForSelector('iframe')
  const app = (await frame.contentFrame()) as Frame
  await app.evaluate(() => {
    // The test runner reads along, which takes time; on a phone nobody does.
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

/** As a phone of some years ago. */
async function slowDown(page: Page) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })
}

/** Each answer arrives at the beginning of a frame, so that the wait for the next one counts the same for all. */
const watchAnswers = (app: Frame) =>
  app.evaluate(() => {
    const ask = window.fetch
    window.fetch = async (...question) => {
      const reply = await ask(...question)
      if (!String(question[0]).includes('/h5/query')) return reply
      const text = await reply.text()
      window.night = JSON.parse(text).data.history[0]
      await window.painted()
      window.answeredAt = performance.now()
      return new Response(text)
    }
  })

/** Milliseconds from the server's answer to the drawn page: as it opens, or with every card opened at once. */
const drawReport = (app: Frame, cards: 'closed' | 'open' = 'closed') =>
  app.evaluate(async (cards) => {
    const find = (selector: string) => document.querySelector<HTMLElement>(selector)
    const all = (selector: string) => document.querySelectorAll<HTMLElement>(selector)
    const until = async (found: () => unknown) => {
      while (!found()) await window.painted()
    }
    window.answeredAt = 0
    await until(() => find('.report-rows .name'))
    find('.report-rows .name')?.click()
    await until(() => window.answeredAt && find('.report-card'))
    const closed = cards === 'open' ? all('.report-card .toggle') : []
    for (const card of closed) card.click()
    await until(() => all('.report-chart canvas').length > closed.length)
    const time = performance.now() - window.answeredAt
    history.back()
    await until(() => !find('.report-chart'))
    return time
  }, cards)

/** Milliseconds for the same night with nothing but the library: a plain chart for each card, and for the first one alone. */
const drawAlone = (app: Frame, charts: number) =>
  app.evaluate(async (charts) => {
    const files = performance.getEntriesByType('resource').map(({ name }) => name)
    const { init } = await import(/* @vite-ignore */ files.find((name) => name.includes('/library-')) as string)
    const { analysis, detail } = window.night
    const lists = [
      analysis.sleepCurveArray,
      analysis.ahiArray.slice(3),
      analysis.hrvArray,
      detail.heartRate,
      detail.breathRate,
      detail.status,
      detail.eTemp ?? [],
      detail.eHumidity ?? [],
    ]
    const page = document.createElement('div')
    page.style.cssText = 'position: fixed; inset: 0; z-index: 999; background: white'
    page.innerHTML = '<div style="width: 311px; height: 170px"></div>'.repeat(charts)
    document.body.append(page)
    await window.painted()
    const start = performance.now()
    const drawn = lists.slice(0, charts).map((data, place) => {
      const chart = init(page.children[place])
      const xAxis = { type: 'category', data: data.map((_, entry) => String(entry)) }
      const type = [1, 5].includes(place) ? 'bar' : 'line'
      chart.setOption({ animation: false, xAxis, yAxis: {}, series: [{ type, data, symbol: 'none' }] })
      return chart
    })
    await window.painted()
    const time = performance.now() - start
    for (const chart of drawn) chart.dispose()
    page.remove()
    return time
  }, charts)

const median = (times: number[]) => [...times].sort((one, other) => one - other)[Math.floor(times.length / 2)]

async function medianOf(measure: () => Promise<number>) {
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) times.push(await measure())
  return median(times)
}

/** Tall enough for the first chart, and for those of all cards: what nobody sees isn't drawn. */
const HEIGHT = { closed: 1400, open: 4200 }
const CHARTS = 8

test('a night is drawn hardly slower than its data by the chart library alone', async ({ phone, page }) => {
  await page.setViewportSize({ width: 375, height: HEIGHT.closed })
  await expect(phone.screen.getByText('Daily Report')).toBeVisible()
  const app = await appOf(page)
  await watchAnswers(app)
  await drawReport(app)
  await slowDown(page)
  const report = await medianOf(() => drawReport(app))
  const alone = await medianOf(() => drawAlone(app, CHARTS))
  const first = await medianOf(() => drawAlone(app, 1))
  await page.setViewportSize({ width: 375, height: HEIGHT.open })
  const opened = await medianOf(() => drawReport(app, 'open'))
  const compared = (time: number) => `${time.toFixed()} ms, ${(time / alone).toFixed(2)} times as long`
  console.log(
    `the library alone with the data of the night: ${alone.toFixed()} ms; with its first chart: ${first.toFixed()} ms`,
  )
  console.log(`from the server's answer to the drawn page: ${compared(report)}`)
  console.log(`the same with every card opened at once: ${compared(opened)}`)
  expect(report / alone).toBeLessThan(1.2)
})

/** The browser's own measure, from the finger to the next picture on the screen. It keeps silent about less than 16 ms. */
const watchTaps = (app: Frame) =>
  app.evaluate(() => {
    window.taps = []
    new PerformanceObserver((list) => {
      for (const { name, duration } of list.getEntries()) if (name === 'click') window.taps.push(duration)
    }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit)
  })

/** Milliseconds for a tap that does next to nothing, on a machine that has time for it. */
const QUIET = 32

test('the page answers a finger at once', async ({ phone, page }) => {
  const { screen } = phone
  const tap = (name: string) => screen.getByRole('button', { name, exact: true }).tap()
  const taps: Record<string, () => Promise<void>> = {
    // What this machine needs for the least that a tap can do.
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
    'go back': () => tap('Back'),
  }
  await expect(screen.getByText('Daily Report')).toBeVisible()
  await slowDown(page)
  const app = await appOf(page)
  await watchTaps(app)
  await app.evaluate(() => {
    const button = document.createElement('button')
    button.textContent = 'bare'
    button.style.cssText = 'position: fixed; top: 0; left: 120px; z-index: 999; width: 60px; min-height: 0'
    button.onclick = () => button.classList.toggle('is-plain')
    button.className = 'qv-button'
    document.body.append(button)
  })
  const times: Record<string, number[]> = {}
  for (let round = 0; round < 5; round++) {
    for (const [name, touch] of Object.entries(taps)) {
      // What the tap before set off has come to its end.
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
  test.skip(median(times['a bare button']) > QUIET, 'The machine is busy with something else: this tells nothing.')
  for (const [name, time] of medians) expect.soft(time, name).toBeLessThan(50)
})
