import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from '@playwright/test'

const assets = `${process.env.DIST ?? 'dist'}/assets/`

/** The build replaces `inset` by four properties, but not when its values contain a variable. */
test('the built styles have no property that the oldest web views ignore', () => {
  const styles = readdirSync(assets).filter((name) => name.endsWith('.css'))
  const ignoring = styles.filter((name) => /[{;]inset:/.test(readFileSync(assets + name, 'utf8')))
  expect(ignoring).toEqual([])
})
