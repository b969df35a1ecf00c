import { attempt } from './attempt'
import type { Case } from './kinds'
import type { Person } from './person'
import type { Road } from './road'

const SECOND = 1000
const MINUTE = 60 * SECOND
/** How long somebody waits who has no time. */
const HASTE = 3 * SECOND

/** What a person would complain of. */
async function complaints(person: Person, { untrue = {} }: Road) {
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

/** Walks the road while something goes wrong, and waits until nothing more can come of it. */
async function tryOnce(person: Person, road: Road, isHasty: boolean) {
  const { patience } = person
  if (isHasty) person.patience = HASTE
  const missing = await attempt(person, road, road.walk)
  person.patience = patience
  if (missing && isHasty) await person.leaves()
  await person.waits()
}

/** Tries again from where they are, then after a while from the top. */
async function tryAgain(person: Person, road: Road) {
  const fromTheTop = async () => {
    await person.returns()
    await (road.again ?? road.walk)(person)
  }
  const missing = await attempt(person, road, road.again ?? fromTheTop)
  if (!missing) return []
  await person.waits(MINUTE)
  const still = await attempt(person, road, fromTheTop)
  if (!still) return []
  return [`the next try ends where the person waits for ${[...new Set([missing, still])].join(', then for ')}`]
}

/** Walks the road while something goes wrong, and again when all is well. Tells what a person would complain of. */
export async function* tryWith(wrong: Case, person: Person, road: Road) {
  await person.world(({ faults }, { message, fault, after }) => {
    if (fault) faults.set(message, fault, undefined, after)
  }, wrong)
  await tryOnce(person, road, wrong.kind.startsWith('too late'))
  yield* await complaints(person, road)
  await person.world(({ faults }) => faults.clear())
  yield* await tryAgain(person, road)
  await person.waits(SECOND)
  yield* await complaints(person, road)
}
