/*
 * Gathers the 'seen' annotations of the cases when the run ends, and prints them in groups. A case
 * with problems can still pass as a test, so the status of the whole run is set here.
 */
import type { FullResult, Reporter, Suite, TestCase } from '@playwright/test/reporter'

/** The kinds of faults by scenario, by problem and by message. */
type Findings = Record<string, Record<string, Record<string, string[]>>>

/** The problems that a case has found. */
const seen = ({ results }: TestCase) => results.at(-1)?.annotations.filter(({ type }) => type === 'seen') ?? []

/**
 * A case titled 'room: a, network/data, lost' that has seen 'x' adds 'lost' to findings['room:
 * a'].x['network/data'].
 */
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
  for (const [scenario, sights] of Object.entries(findings)) {
    console.log(`\n${scenario}`)
    for (const [sight, messages] of Object.entries(sights)) {
      console.log(`  ${sight}`)
      for (const [message, kinds] of Object.entries(messages)) console.log(`    ${message}: ${kinds.join(', ')}`)
    }
  }
}

/** Prints all problems: by scenario, with the messages whose faults have caused them. */
export default class implements Reporter {
  private tests: TestCase[] = []

  onBegin(_: unknown, suite: Suite) {
    // The runner adds the results to these same objects later, so `onEnd` can read them here.
    this.tests = suite.allTests()
  }

  async onEnd(): Promise<{ status?: FullResult['status'] }> {
    // Only the last result of a test counts: a problem that is gone after a retry isn't listed.
    const faulty = this.tests.filter((test) => seen(test).length)
    print(sort(faulty))
    console.log(`\n${faulty.length} of ${this.tests.length} cases have problems. Their screenshots are in adversary/.`)
    console.log('To run one of them again: npm run adversary -- SCENARIO MESSAGE FAULT')
    // An empty object keeps the runner's own status, so a run that failed for another reason stays
    // failed.
    return faulty.length ? { status: 'failed' } : {}
  }
}
