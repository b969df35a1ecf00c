/*
 * Runs the markup filter on sample texts inside a browser page and compares what is left of them.
 * bundle turns the filter into one script, which has to be in the page before the texts are
 * filtered there.
 */
import { expect, test } from '@playwright/test'
import { build, type Rolldown } from 'vite'
import type * as Filter from '../src/ui/components/serverMarkup'

/**
 * Only a type for the compiler. The value is a global of the page, so just the code evaluated
 * there can use it.
 */
declare const filter: typeof Filter

/** Builds the filter for a real browser, which parses HTML as phones do. */
async function bundle() {
  const lib = { entry: 'src/ui/components/serverMarkup.ts', formats: ['iife' as const], name: 'filter' }
  const outputs = await build({ configFile: false, logLevel: 'error', build: { write: false, lib } })
  return (outputs as Rolldown.RolldownOutput[])[0].output[0].code
}

/**
 * A case with one entry must come out unchanged.
 */
const cases = [
  ['<h3>New</h3><ul><li><b>Quiet</b> nights<br>soon</li></ul>'],
  ['<p>See <a href="https://help.example/x">Help</a></p>'],
  ['<a href="javascript:alert(1)">Help</a>', '<a>Help</a>'],
  ['<a href=" JaVa&#9;script:alert(1)">Help</a>', '<a>Help</a>'],
  ['<span onclick="alert(1)" style="background:url(https://x.example)">Text</span>', '<span>Text</span>'],
  ['Text<script>alert(1)</script><iframe src="https://x.example"></iframe><img src=x onerror=alert(1)>', 'Text'],
]

test('a text from the server keeps only its formatting and its web links', async ({ page }) => {
  await page.addScriptTag({ content: await bundle() })
  const shown = await page.evaluate(
    (texts) => texts.map(filter.serverMarkup),
    cases.map(([text]) => text),
  )
  expect(shown).toEqual(cases.map(([text, expected = text]) => expected))
})
