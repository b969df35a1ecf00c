/*
 * Combines screenshots into one labelled contact sheet. Each picture becomes an HTML figure with
 * its image inlined as base64, and Chromium lays the figures out in columns and saves a screenshot
 * of them at the given path.
 */
import { readFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { findBrowser } from '../browser.js'

export interface Picture {
  name: string
  path: string
  isFaulty: boolean
}

/**
 * Ten columns and nine gaps of 16px share the 2024px, so each picture is drawn 188px wide.
 */
const style = `
  main { columns: 10; column-gap: 16px; width: 2024px; padding: 16px 16px 0; font: 13px system-ui; background: #888 }
  figure { margin: 0 0 16px; background: #fff; break-inside: avoid }
  figcaption { padding: 4px 6px; line-height: 1.2 }
  .faulty { background: #b3261e; color: #fff }
  img { display: block; width: 100% }
`

const draw = ({ name, path, isFaulty }: Picture) => `
  <figure>
    <figcaption class="${isFaulty ? 'faulty' : ''}">${name}</figcaption>
    <img src="data:image/png;base64,${readFileSync(path, 'base64')}">
  </figure>`

/** Joins all pictures into one. */
export async function drawSheet(pictures: Picture[], path: string) {
  const browser = await chromium.launch({ executablePath: findBrowser() })
  const page = await browser.newPage()
  // No timeout: hundreds of pictures can take long on a busy machine.
  page.setDefaultTimeout(0)
  // This waits for the page's load event, so the inlined images are there before the screenshot is
  // taken.
  await page.setContent(`<style>${style}</style><main>${pictures.map(draw).join('')}</main>`)
  await page.locator('main').screenshot({ path })
  await browser.close()
}
