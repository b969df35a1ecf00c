/*
 * Catches the strings assigned to `document.cookie` to check which domain the login gets at each
 * address, and that removal reaches it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { expirePageCookie, writePageCookie } from './pageCookie'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

// "notvelorenta.example" lacks the dot before the shared domain, so it keeps its own host.
test.each([
  ['https://h5.app.velorenta.example', 'sid=S1;domain=.velorenta.example;path=/;secure'],
  ['https://www.velorenta-cn.example', 'sid=S1;domain=.velorenta-cn.example;path=/;secure'],
  ['https://notvelorenta.example', 'sid=S1;domain=notvelorenta.example;path=/;secure'],
  ['http://localhost:5173', 'sid=S1;domain=localhost;path=/'],
])('the login of a page at %s is written as "%s", and removed there', (address, written) => {
  vi.stubGlobal('location', new URL(address))
  const write = vi.spyOn(document, 'cookie', 'set').mockReturnValue()
  writePageCookie('S1')
  expect(write).toHaveBeenCalledExactlyOnceWith(written)
  expirePageCookie()
  const [domain] = /;domain=[^;]+/.exec(written) ?? []
  // Removal writes several cookies; one matching call is enough.
  expect(write).toHaveBeenCalledWith(expect.stringContaining(`sid=${domain};path=/;expires=Thu, 01 Jan 1970`))
})
