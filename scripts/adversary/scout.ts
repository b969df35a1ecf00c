import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { type Browser, chromium, type FullConfig } from '@playwright/test'
import serve from '../../tests/server'
import { attempt, beginRoad, openPage } from './attempt'
import type { Asked } from './kinds'
import type { Road } from './road'
import { findRoads } from './roads'

/** The messages that each road needs. */
export type Needs = Record<string, Asked[]>

/** Milliseconds in which a screen that has just opened asks for all that it needs. */
const AFTERMATH = 2000

export const NEEDS = 'adversary/needs.json'

async function walk(browser: Browser, { use }: FullConfig['projects'][0], road: Road) {
  const page = await openPage(browser, use)
  const person = await beginRoad(page, road)
  await person.world(({ faults }) => faults.messages.clear())
  await attempt(person, road, road.walk)
  await person.waits(AFTERMATH)
  const messages = await person.world(({ faults }) =>
    JSON.stringify([...faults.messages].map(([name, message]) => ({ name, ...message }))),
  )
  await page.context().close()
  return JSON.parse(messages) as Asked[]
}

/** Walks each road once while nothing goes wrong, and notes the messages that it needs. */
export default async function scout({ projects: [project], workers }: FullConfig) {
  const close = await serve()
  const browser = await chromium.launch(project.use.launchOptions)
  const roads = Object.entries(await findRoads())
  const needs: Needs = {}
  async function walkOn() {
    for (let next = roads.pop(); next; next = roads.pop()) needs[next[0]] = await walk(browser, project, next[1])
  }
  await Promise.all(Array.from({ length: workers }, walkOn))
  await browser.close()
  rmSync('adversary', { recursive: true, force: true })
  mkdirSync('adversary')
  writeFileSync(NEEDS, JSON.stringify(needs))
  return close
}
