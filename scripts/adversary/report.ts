import type { FullResult, Reporter, Suite, TestCase } from '@playwright/test/reporter'

/** By road, by what was seen there, by message: the kinds of fault that led to it. */
type Findings = Record<string, Record<string, Record<string, string[]>>>

/** What a person would complain of. */
const seen = ({ results }: TestCase) => results.at(-1)?.annotations.filter(({ type }) => type === 'seen') ?? []

function sort(tests: TestCase[]) {
  const findings: Findings = {}
  for (const test of tests) {
    const [name, message, kind] = test.title.split(', ')
    for (const { description = '' } of seen(test)) {
      findings[name] ??= {}
      findings[name][description] ??= {}
      findings[name][description][message] ??= []
      findings[name][description][message].push(kind)
    }
  }
  return findings
}

function print(findings: Findings) {
  for (const [road, sights] of Object.entries(findings)) {
    console.log(`\n${road}`)
    for (const [sight, messages] of Object.entries(sights)) {
      console.log(`  ${sight}`)
      for (const [message, kinds] of Object.entries(messages)) console.log(`    ${message}: ${kinds.join(', ')}`)
    }
  }
}

/** Tells what broke: the road, what was seen there, and the messages that went wrong. */
export default class implements Reporter {
  private tests: TestCase[] = []

  onBegin(_: unknown, suite: Suite) {
    this.tests = suite.allTests()
  }

  async onEnd(): Promise<{ status?: FullResult['status'] }> {
    const faulty = this.tests.filter((test) => seen(test).length)
    print(sort(faulty))
    console.log(
      `\n${faulty.length} of ${this.tests.length} cases leave something behind; adversary/ has their pictures.`,
    )
    console.log('One of them again: npm run adversary -- ROAD MESSAGE FAULT')
    return faulty.length ? { status: 'failed' } : {}
  }
}
