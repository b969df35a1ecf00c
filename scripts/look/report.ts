import type { FullResult, Reporter, Suite, TestCase } from '@playwright/test/reporter'
import { drawSheet } from './sheet'

const widthOf = (test: TestCase) => test.parent.project()?.name ?? ''

/** All screens that were examined, each with its faults and perhaps its picture. */
function readScreens(tests: TestCase[]) {
  return tests.flatMap((test) => {
    const { attachments, annotations } = test.results.at(-1) ?? { attachments: [], annotations: [] }
    const seen = attachments.filter(({ name }) => name.includes(': '))
    return seen.map(({ name: screen, path }) => {
      const faults = annotations.filter(({ type }) => type === screen).map(({ description }) => description)
      const [room, name] = screen.split(': ')
      return { room, name, width: widthOf(test), path, faults }
    })
  })
}
type Screen = ReturnType<typeof readScreens>[number]

/** Each fault once, with the first screen on which it was found. */
function listFaults(screens: Screen[]) {
  const places = new Map<string, Set<string>>()
  for (const { room, name, width, faults } of screens) {
    for (const what of faults) {
      const fault = `${room}: ${what}`
      places.set(fault, (places.get(fault) ?? new Set()).add(`${name}, ${width} px`))
    }
  }
  return [...places].map(([fault, [first, ...others]]) => {
    const more = others.length ? ` and ${others.length} more` : ''
    return `${fault} (${first}${more})`
  })
}

/** Draws a sheet of all pictures for each width, and prints all faults. The run fails if there are any. */
export default class implements Reporter {
  private tests: TestCase[] = []

  onBegin(_: unknown, suite: Suite) {
    this.tests = suite.allTests()
  }

  async onEnd(): Promise<{ status?: FullResult['status'] }> {
    const screens = readScreens(this.tests)
    for (const width of new Set(screens.map((screen) => screen.width))) {
      const seen = screens.filter((screen) => screen.width === width)
      const pictures = seen.flatMap(({ room, name, path, faults }) =>
        path ? { name: `${room}: ${name}`, path, isFaulty: faults.length > 0 } : [],
      )
      const sheet = `look/${width}.png`
      if (pictures.length) await drawSheet(pictures, sheet)
      console.log(`${seen.length} screens, ${width} px wide${pictures.length ? `: ${sheet}` : ''}`)
    }
    const faults = listFaults(screens).sort()
    console.log(faults.join('\n'))
    return faults.length ? { status: 'failed' } : {}
  }
}
