import type { FullResult, Reporter, Suite, TestCase } from '@playwright/test/reporter'
import { drawSheet } from './sheet'

const widthOf = (test: TestCase) => test.parent.project()?.name ?? ''

/** The screens that were reached, each with its picture and what is wrong there. */
function readScreens(tests: TestCase[]) {
  return tests.flatMap((test) => {
    const { attachments, annotations } = test.results.at(-1) ?? { attachments: [], annotations: [] }
    const picture = attachments.find(({ name }) => name === 'picture')
    const [room, name] = test.title.split(': ')
    return picture?.path ? { room, name, width: widthOf(test), path: picture.path, faults: annotations } : []
  })
}
type Screen = ReturnType<typeof readScreens>[number]

/** Each fault once, with the first screen that has it. */
function listFaults(screens: Screen[]) {
  const places = new Map<string, Set<string>>()
  for (const { room, name, width, faults } of screens) {
    for (const { type, description } of faults) {
      const fault = `${room}: ${type}: ${description}`
      places.set(fault, (places.get(fault) ?? new Set()).add(`${name}, ${width} px`))
    }
  }
  return [...places].map(([fault, [first, ...others]]) => {
    const more = others.length ? ` and ${others.length} more` : ''
    return `${fault} (${first}${more})`
  })
}

/** Leaves a sheet for each width, and fails with the names of all that is wrong. */
export default class implements Reporter {
  private tests: TestCase[] = []

  onBegin(_: unknown, suite: Suite) {
    this.tests = suite.allTests()
  }

  async onEnd(): Promise<{ status?: FullResult['status'] }> {
    const screens = readScreens(this.tests)
    for (const width of new Set(screens.map((screen) => screen.width))) {
      const path = `look/${width}.png`
      const pictures = screens.filter((screen) => screen.width === width)
      await drawSheet(
        pictures.map(({ room, name, path, faults }) => ({
          name: `${room}: ${name}`,
          path,
          isFaulty: faults.length > 0,
        })),
        path,
      )
      console.log(`${path}: ${pictures.length} screens`)
    }
    const faults = listFaults(screens).sort()
    console.log(faults.join('\n'))
    return faults.length ? { status: 'failed' } : {}
  }
}
