/*
 * Checks `useHelp` with a stubbed `fetch`: one explanation is opened to the end, a second is
 * closed while it loads.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { wait } from '../ui/lifetime'
import { useHelp } from './help'

afterEach(() => vi.unstubAllGlobals())

test('an explanation that arrives after the user has closed the window isn’t opened', async () => {
  const answer = { status: 0, data: { title: 'Snoring', description: 'Sleep on your side.' } }
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(answer)))
  const { help, explain, close } = effectScope().run(useHelp) as ReturnType<typeof useHelp>
  await explain('snore_analysis')
  expect(help.value?.title).toBe('Snoring')
  // Not awaited, so that `close` comes before the answer. `help` still holds the first explanation
  // here, so the last check also shows that `close` empties it.
  const late = explain('snore_analysis')
  close()
  // It never arrives. If it did, that would take no time here.
  await Promise.race([late, wait(100)])
  expect(help.value).toBeUndefined()
})
