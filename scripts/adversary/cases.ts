import { readFileSync } from 'node:fs'
import { type Page, test } from '@playwright/test'
import { attempt, beginRoad, openPage } from './attempt'
import { type Asked, kinds } from './kinds'
import type { Person } from './person'
import type { Road } from './road'
import { FAULT, findRoads, MESSAGE } from './roads'
import { NEEDS, type Needs } from './scout'

const SECOND = 1000
const MINUTE = 60 * SECOND
/** How long somebody waits who has no time. */
const HASTE = 3 * SECOND

/** What a person would complain of. */
async function complaints(person: Person, { untrue = {} }: Road) {
  const seen: string[] = []
  if (await person.world(({ phone }) => !phone.visible && !phone.closed))
    seen.push('the phone still shows its splash screen')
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
  if (missing && isHasty) await person.returns()
  await person.waits()
}

/** Taps again, then goes back and in again after a while. */
async function tryAgain(person: Person, road: Road) {
  const fromTheTop = async () => {
    await person.returns()
    await road.walk(person)
  }
  const missing = await attempt(person, road, road.again ?? fromTheTop)
  if (!missing) return []
  await person.waits(MINUTE)
  const still = await attempt(person, road, fromTheTop)
  return still ? [`the next try ends where the person waits for ${still}`] : []
}

/** The road as it is, and each of its messages with all that can go wrong. */
function* listCases(messages: Asked[]) {
  yield { message: 'nothing', kind: 'wrong', fault: {} }
  for (const asked of messages) {
    for (const [kind, faultFor] of Object.entries(kinds)) {
      const fault = faultFor(asked)
      if (fault) yield { message: asked.name, kind, fault }
    }
  }
}

/** One for all cases of this process: a new one each time would take twice as long. */
let page: Page | undefined

const needs: Needs = JSON.parse(readFileSync(NEEDS, 'utf8'))
for (const [name, road] of Object.entries(await findRoads())) {
  for (const { message, kind, fault } of listCases(needs[name])) {
    if (!message.includes(MESSAGE) || !kind.includes(FAULT)) continue
    const title = [name, message, kind].join(', ')
    test(title, async ({ browser }, { annotations, project }) => {
      page ??= await openPage(browser, project.use)
      const person = await beginRoad(page, road)
      const note = async (seen: string[]) => {
        if (seen.length && !annotations.length) await person.takesPicture(`adversary/${title.replaceAll('/', ' ')}.png`)
        annotations.push(...seen.map((description) => ({ type: 'seen', description })))
      }
      await person.fault(message, fault)
      await tryOnce(person, road, kind === 'too late')
      await note(await complaints(person, road))
      await person.world(({ faults }) => faults.clear())
      await note(await tryAgain(person, road))
      await person.waits(SECOND)
      await note(await complaints(person, road))
    })
  }
}
