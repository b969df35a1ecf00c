/*
 * Compares the JSON files under `native/` with the page's locales and settings, so that neither
 * side changes alone. The paths are relative to the directory in which the tests run, and the
 * configuration is read once for both tests.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { env } from '../platform/config'
import { languages } from './languages'

const read = (path: string) => JSON.parse(readFileSync(`native/${path}`, 'utf8'))
const config = read('config')

test('the phone app has its own texts in every language, and a code of each that the page knows', () => {
  const paths = config.localizable.map(({ path }: { path: string }) => path)
  // Fails in both directions: for a language file that the configuration doesn't list, and for a
  // listed path without a file.
  expect(paths.toSorted()).toEqual(readdirSync('native/languages').map((name) => `languages/${name}`))
  for (const path of paths) {
    const words = read(path)
    // The order of the keys counts too, since arrays are compared.
    expect(Object.keys(words)).toEqual(['en-us', 'network_timeout', 'update_now', 'ignore_update', 'app_update'])
    // The entry "en-us" holds the file's own locale, in the form "zh-cn" and not "zh_cn".
    expect(Object.keys(languages)).toContain(words['en-us'])
    // Two parts mean exactly one placeholder.
    expect(words.app_update.split('%@')).toHaveLength(2)
  }
})

test('the package has the same version and channel as the page in it', () => {
  // Only the configuration's values are converted, so those in `env` must be numbers already. A
  // version such as "1.2.3" would become NaN and fail.
  expect([config.version, config.channelID].map(Number)).toEqual([env.APP_VERSION, env.channelId])
})
