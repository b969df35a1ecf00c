import type { Page } from '@playwright/test'

const scale = Number(process.env.LETTERS ?? 1)

const enlarge = (size: string) => `calc(${scale} * (${size}))`

/** Sizes in `em` and their like grow with those around them. */
const isRelative = (size: string) => /inherit|smaller|\dem|%/.test(size)

const enlargeAll = (style: string) =>
  style
    .replace(/([;{]font-size:)([^;}]+)/g, (all, name, size) => (isRelative(size) ? all : name + enlarge(size)))
    .replace(/([;{]font:)([^;}/]+)(?=\/)/g, (_, name, size) => name + enlarge(size))

/** People who set large letters on their phone get them in its web views, too: every text grows, and no other length. */
export async function setLetters(page: Page) {
  if (scale === 1) return
  await page.route('**/*.css', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: enlargeAll(await response.text()) })
  })
}
