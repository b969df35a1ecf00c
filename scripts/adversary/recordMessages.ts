/*
 * Walks through the scenarios in parallel before the tests load, and writes the messages that they
 * asked for to a JSON file, from which the cases are then listed. Each walk has its own browser
 * context, so their stored data and messages don't mix.
 */
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { type Browser, chromium, type FullConfig } from '@playwright/test'
import serve from '../../tests/server'
import { attempt, beginScenario, openPage } from './attempt'
import type { Asked } from './kinds'
import type { Scenario } from './scenario'
import { findScenarios } from './scenarios'

/** The messages that each scenario needs. */
export type Needs = Record<string, Asked[]>

/** After this time a new screen has sent all its requests, in milliseconds. */
const LAST_REQUESTS = 2000

export const NEEDS = 'adversary/needs.json'

async function walk(browser: Browser, { use }: FullConfig['projects'][0], scenario: Scenario) {
  const page = await openPage(browser, use)
  const person = await beginScenario(page, scenario)
  // Forgets what opening the app and `begin` have asked for, since a case sets its fault only
  // after them.
  await person.world(({ faults }) => faults.messages.clear())
  await attempt(person, scenario, scenario.walk)
  await person.waits(LAST_REQUESTS)
  const messages = await person.world(({ faults }) =>
    JSON.stringify([...faults.messages].map(([name, message]) => ({ name, ...message }))),
  )
  await page.context().close()
  return JSON.parse(messages) as Asked[]
}

/** Runs each scenario once without faults, and records the messages that it needs. */
export default async function recordMessages({ projects: [project], workers }: FullConfig) {
  const close = await serve()
  const browser = await chromium.launch(project.use.launchOptions)
  const scenarios = Object.entries(await findScenarios())
  const needs: Needs = {}
  // Takes scenarios from the shared list until it is empty. `pop` runs without a pause, so no two
  // walkers get the same one.
  async function walkOn() {
    for (let next = scenarios.pop(); next; next = scenarios.pop())
      needs[next[0]] = await walk(browser, project, next[1])
  }
  await Promise.all(Array.from({ length: workers }, walkOn))
  await browser.close()
  // Also deletes the screenshots of the last run, so it has to come before the new file is
  // written.
  rmSync('adversary', { recursive: true, force: true })
  mkdirSync('adversary')
  writeFileSync(NEEDS, JSON.stringify(needs))
  // The test runner calls this function after all tests, so the server stays up for them.
  return close
}
