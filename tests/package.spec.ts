import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from '@playwright/test'

// What the build has written for the phone app.

const assets = `${process.env.DIST ?? 'dist'}/assets/`
const read = (name: string) => readFileSync(assets + name, 'utf8')

/** The build replaces `inset` by four properties, but not when its values contain a variable. */
test('the styles have no property that the oldest web views ignore', () => {
  const styles = readdirSync(assets).filter((name) => name.endsWith('.css'))
  expect(styles.filter((name) => /[{;]inset:/.test(read(name)))).toEqual([])
})

test('the licences name also the authors of parts, and of libraries only for old web views', () => {
  const missing = ['The Apache Software Foundation', 'Mike Bostock', 'Denis Pushkarev', 'Guy Bedford'].filter(
    (author) => !read('licenses.md').includes(author),
  )
  expect(missing).toEqual([])
})
