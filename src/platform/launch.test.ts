/*
 * Checks how the parameters in the page's address are parsed, and what loading `./launch` does to
 * the address and to storage. The tables for `parseLaunch` pass it a search text directly. The
 * launch itself is read while the module loads, so `open` sets the address first and imports the
 * module afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { parseLaunch } from './launch'

const usual = location.search

/** The phone opens the page at this address. */
async function open(address: string) {
  history.replaceState(null, '', address)
  return import('./launch')
}

// Without this, `import` in `open` would return the module that is already loaded, with the
// parameters of an earlier address.
beforeEach(() => vi.resetModules())
afterEach(() => history.replaceState(null, '', `/${usual}`))

// With a pixel ratio of 3, Android's 72 becomes the number 24, while iOS keeps the text "72".
// `system` comes last in the address, so it must be found before the areas are converted.
test.each([
  ['Android', { browsHeight: 24, jawHeight: 16 }],
  ['IOS', { browsHeight: '72', jawHeight: '48' }],
])('%s gives the safe areas in its own unit', (system, areas) => {
  expect(parseLaunch(`?browsHeight=72&jawHeight=48&system=${system}`, 3)).toEqual({ system, ...areas })
})

// `decodeURI` leaves `%2F` as it is and throws on `%E0%A4%A`, which then stays undecoded. Of
// `x=1=2` only the part between the first two "=" counts.
test.each([
  ['matchineName=Pixel%208%20%C3%A9&&a=1&a=2', { matchineName: 'Pixel 8 é', a: '2' }],
  ['url=a%2Fb&x=1=2&flag', { url: 'a%2Fb', x: '1', flag: 'undefined' }],
  ['broken=%E0%A4%A&language=de', { broken: '%E0%A4%A', language: 'de' }],
  ['routeParam-jumpPush=1&routeParam-date=3', { routeParams: { jumpPush: '1', date: '3' } }],
  ['', {}],
])('reads "%s"', (search, params) => expect(parseLaunch(`?${search}`, 1)).toEqual(params))

// Of several `sid` the last one is used, but all are removed. If nothing else is left, the "?"
// goes too.
test.each([
  ['/?system=Android&sid=S1&userId=7#/friends?x=1', '/?system=Android&userId=7#/friends?x=1'],
  ['/?sid=S0&sid=S1&userId=7', '/?userId=7'],
  ['/?sid=S1', '/'],
  ['/?system=Android&inside=1', '/?system=Android&inside=1'],
])('the login is read from %s, which then becomes %s', async (address, left) => {
  const { launch } = await open(address)
  expect(launch.sid).toBe(address.includes('sid=') ? 'S1' : undefined)
  expect(location.pathname + location.search + location.hash).toBe(left)
  expect(localStorage.referrerParams).not.toContain('S1')
})

// `jawHeight` without "=" arrives as the text "undefined", which becomes NaN when divided, and
// then 0.
test('safe areas that the address leaves out are 0', async () => {
  const { browsHeight, jawHeight } = await open('/?system=Android&jawHeight')
  expect([browsHeight, jawHeight]).toEqual([0, 0])
})
