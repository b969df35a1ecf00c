import { readFileSync } from 'node:fs'
import { type Page, test } from '@playwright/test'
import { beginRoad, openPage } from './attempt'
import { listCases } from './kinds'
import type { Road } from './road'
import { FAULT, findRoads, MESSAGE } from './roads'
import { NEEDS, type Needs } from './scout'
import { tryWith } from './trial'

/** One for all cases of this process: a new one each time would take twice as long. */
let page: Page | undefined

/** On whatever road. */
const EXCEPT: Road['except'] = { 'page/startShowH5, refused': 'Nobody but the phone can show the page.' }

const needs: Needs = JSON.parse(readFileSync(NEEDS, 'utf8'))

function ownMessages(name: string, { like = '' }: Road) {
  const elsewhere = needs[like]?.map((asked) => asked.name)
  return needs[name].filter((asked) => !elsewhere?.includes(asked.name))
}

for (const [name, road] of Object.entries(await findRoads())) {
  for (const wrong of listCases(ownMessages(name, road))) {
    const { message, kind } = wrong
    if (!message.includes(MESSAGE) || !kind.includes(FAULT)) continue
    const title = [name, message, kind].join(', ')
    const reason = { ...EXCEPT, ...road.except }[`${message}, ${kind}`]
    test(title, async ({ browser }, { annotations, project }) => {
      test.skip(Boolean(reason), reason)
      page ??= await openPage(browser, project.use)
      const person = await beginRoad(page, road)
      for await (const description of tryWith(wrong, person, road)) {
        if (!annotations.length) await person.takesPicture(`adversary/${title.replaceAll('/', ' ')}.png`)
        annotations.push({ type: 'seen', description })
      }
    })
  }
}
