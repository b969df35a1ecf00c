import type { Page } from '@playwright/test'

const scale = Number(process.env.LETTERS ?? 1)

const enlarge = (size: string) => `calc(${scale} * (${size}))`

/** These sizes grow with the text around them. */
const isRelative = (size: string) => /inherit|smaller|\dem|%/.test(size)

const enlargeAll = (style: string) =>
  style
    .replace(/([;{]font-size:)([^;}]+)/g, (all, name, size) => (isRelative(size) ? all : name + enlarge(size)))
    .replace(/([;{]font:)([^;}/]+)(?=\/)/g, (_, name, size) => name + enlarge(size))

/** A phone with large text settings enlarges every text in its web views, but no other length. */
export async function setLetters(page: Page) {
  if (scale === 1) return
  await page.route('**/*.css', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: enlargeAll(await response.text()) })
  })
}
