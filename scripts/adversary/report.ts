import type { FullResult, Reporter, Suite, TestCase } from '@playwright/test/reporter'

type Tree = Map<string, Tree>

const branch = (tree: Tree, name: string) => tree.set(name, tree.get(name) ?? new Map()).get(name) as Tree

/** By road, by what was seen there, by message: the kinds of fault that lead to it. */
function sort(tests: TestCase[]) {
  const roads: Tree = new Map()
  for (const { title, results } of tests) {
    const [road, message, kind] = title.split(', ')
    for (const { description = '' } of results.at(-1)?.annotations ?? []) {
      branch(branch(branch(branch(roads, road), description), message), kind)
    }
  }
  return roads
}

function* lines(tree: Tree, indent = ''): Generator<string> {
  for (const [name, { size }] of tree) {
    const below = tree.get(name) as Tree
    const isMessage = size && [...below.values()].every((kind) => !kind.size)
    yield isMessage ? `${indent}${name}: ${[...below.keys()].join(', ')}` : `${indent}${name}`
    if (!isMessage) yield* lines(below, `${indent}  `)
  }
}

/** Tells what broke: the road, what was seen there, and the messages that went wrong. */
export default class implements Reporter {
  private tests: TestCase[] = []

  onBegin(_: unknown, suite: Suite) {
    this.tests = suite.allTests()
  }

  async onEnd(): Promise<{ status?: FullResult['status'] }> {
    const faulty = this.tests.filter(({ results }) => results.at(-1)?.annotations.length)
    console.log([...lines(sort(faulty))].join('\n'))
    console.log(`${faulty.length} of ${this.tests.length} cases leave something behind; adversary/ has their pictures.`)
    console.log('One of them again: npm run adversary -- ROAD MESSAGE FAULT')
    return faulty.length ? { status: 'failed' } : {}
  }
}
