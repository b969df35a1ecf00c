import type { Page } from '@playwright/test'

const usual = Number(process.env.LETTERS ?? 1)

/** These sizes grow with the text around them. */
const isRelative = (size: string) => /inherit|smaller|\dem|%/.test(size)

function enlarge(style: string, scale: number) {
  const larger = (size: string) => `calc(${scale} * (${size}))`
  return style
    .replace(/([;{]font-size:)([^;}]+)/g, (all, name, size) => (isRelative(size) ? all : name + larger(size)))
    .replace(/([;{]font:)([^;}/]+)(?=\/)/g, (_, name, size) => name + larger(size))
}

/** A phone with large text settings enlarges every text in its web views, but no other length. */
export async function setLetters(page: Page, scale = usual) {
  if (scale === 1) return
  await page.route('**/*.css', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: enlarge(await response.text(), scale) })
  })
}
