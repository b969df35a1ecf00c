import { MS_PER_MINUTE, MS_PER_SECOND } from '../../sim/units'
import { attempt } from './attempt'
import type { Case } from './kinds'
import type { Person } from './person'
import type { Scenario } from './scenario'

/** How long an impatient person waits. */
const SHORT_PATIENCE = 3 * MS_PER_SECOND

/** The problems that a user would see now. */
async function findProblems(person: Person, { untrue = {} }: Scenario) {
  const seen: string[] = []
  if (await person.world(({ phone }) => !phone.visible && !phone.closed)) {
    seen.push('the phone still shows its splash screen')
  }
  const cover = await person.cover()
  if (cover) seen.push(`“${cover}” covers the screen`)
  for (const [lie, isThere] of Object.entries(untrue)) if (await isThere(person)) seen.push(`untrue: ${lie}`)
  for (const exception of person.exceptions.splice(0)) seen.push(`exception: ${exception}`)
  return seen
}

/** Runs the scenario with the fault, and waits until nothing more can happen. */
async function tryOnce(person: Person, scenario: Scenario, isHasty: boolean) {
  const { patience } = person
  if (isHasty) person.patience = SHORT_PATIENCE
  const missing = await attempt(person, scenario, scenario.walk)
  person.patience = patience
  if (missing && isHasty) await person.leaves()
  await person.waits()
}

/** Tries again on the present screen. If that fails, waits and tries once more from the start. */
async function tryAgain(person: Person, scenario: Scenario) {
  const fromStart = async () => {
    await person.returns()
    await (scenario.again ?? scenario.walk)(person)
  }
  const missing = await attempt(person, scenario, scenario.again ?? fromStart)
  if (!missing) return []
  await person.waits(MS_PER_MINUTE)
  const still = await attempt(person, scenario, fromStart)
  if (!still) return []
  return [`the next try ends where the person waits for ${[...new Set([missing, still])].join(', then for ')}`]
}

/** Runs the scenario with a fault, and again without it. Yields all problems that a user would see. */
export async function* runCase(wrong: Case, person: Person, scenario: Scenario) {
  await person.world(({ faults }, { message, fault, after }) => {
    if (fault) faults.set(message, fault, undefined, after)
  }, wrong)
  await tryOnce(person, scenario, wrong.kind.startsWith('too late'))
  yield* await findProblems(person, scenario)
  await person.world(({ faults }) => faults.clear())
  yield* await tryAgain(person, scenario)
  await person.waits(MS_PER_SECOND)
  yield* await findProblems(person, scenario)
}
