/*
 * Turns the recorded messages of the scenarios into tests while the test runner loads them, so the
 * recording has to exist by then. Each test resets the shared page, runs its case and stores the
 * problems as 'seen' annotations, which the report collects.
 */
import { readFileSync } from 'node:fs'
import { type Page, test } from '@playwright/test'
import { beginScenario, openPage } from './attempt'
import { listCases } from './kinds'
import { NEEDS, type Needs } from './recordMessages'
import { runCase } from './runCase'
import type { Scenario } from './scenario'
import { FAULT, findScenarios, MESSAGE } from './scenarios'

/** One page for all cases of this process. A new one for each case would take twice as long. */
let page: Page | undefined

/** Exceptions for all scenarios. */
const EXCEPT: Scenario['except'] = { 'page/startShowH5, refused': 'Only the phone can show the page.' }

const needs: Needs = JSON.parse(readFileSync(NEEDS, 'utf8'))

/**
 * If a filter has kept the `like` scenario out of the recording, nothing is dropped and the shared
 * messages are tested here.
 */
function ownMessages(name: string, { like = '' }: Scenario) {
  const elsewhere = needs[like]?.map((asked) => asked.name)
  return needs[name].filter((asked) => !elsewhere?.includes(asked.name))
}

for (const [name, scenario] of Object.entries(await findScenarios())) {
  for (const wrong of listCases(ownMessages(name, scenario))) {
    const { message, kind } = wrong
    if (!message.includes(MESSAGE) || !kind.includes(FAULT)) continue
    // The report splits the title at ', ' again, so no part may contain that.
    const title = [name, message, kind].join(', ')
    const reason = { ...EXCEPT, ...scenario.except }[`${message}, ${kind}`]
    test(title, async ({ browser }, { annotations, project }) => {
      test.skip(Boolean(reason), reason)
      page ??= await openPage(browser, project.use)
      const person = await beginScenario(page, scenario)
      for await (const description of runCase(wrong, person, scenario)) {
        // The generator pauses meanwhile, so the first problem is pictured before the case goes
        // on.
        if (!annotations.length) await person.takesPicture(`adversary/${title.replaceAll('/', ' ')}.png`)
        annotations.push({ type: 'seen', description })
      }
    })
  }
}
