/*
 * Checks how WebView treats the address in its query: a frame, a plain link, or neither. The query
 * is mocked, so a test passes the address straight to open.
 */
import { mount } from '@vue/test-utils'
import { beforeAll, expect, test, vi } from 'vitest'
import { loadTexts } from '../i18n'
import { useQuery } from '../ui/navigation'
import WebView from './WebView.vue'

// Vitest moves this call above the imports, so WebView gets the mocked useQuery too.
vi.mock('../ui/navigation')
beforeAll(() => loadTexts('en-us'))

function open(url?: string) {
  vi.mocked(useQuery).mockReturnValue({ url })
  // Child components are stubbed except QvPage, which has to render the content that the tests
  // search.
  return mount(WebView, { shallow: true, global: { stubs: { QvPage: false } } })
}

test.each([
  ['https://velorenta.example/night?x=1%26y', 'https://velorenta.example/night?x=1&y'],
  [encodeURIComponent('https://help.velorenta-cn.example/'), 'https://help.velorenta-cn.example/'],
])('%s is shown in a frame', (url, address) => expect(open(url).find('iframe').attributes('src')).toBe(address))

// The scheme and the whole host count. In the third address, the text before "@" is a user name
// and the host is stranger.example.
test.each([
  'http://velorenta.example/',
  'https://velorenta.example.org/',
  'https://velorenta.example@stranger.example/',
  'https://strangervelorenta.example/',
])('%s is shown as a link, since in a frame it could send messages to the phone', (url) => {
  const page = open(url)
  expect([page.find('iframe').exists(), page.find('.link').text()]).toEqual([false, url])
})

// "%E0%A4%A" ends in an incomplete escape, which decodeURIComponent rejects with an error. Without
// any address, no failure is reported.
test.each([
  ['javascript:alert(1)', true],
  ['JavaScript%3Aalert(1)', true],
  [' javascript:alert(1)', true],
  ['data:text/html,<script>alert(1)</script>', true],
  ['help.html', true],
  ['https://', true],
  ['%E0%A4%A', true],
  [undefined, false],
])('%s is not opened, and the user reads that it failed: %j', (url, failed) => {
  const page = open(url)
  expect([page.find('iframe').exists(), page.find('.link').exists()]).toEqual([false, false])
  expect(page.text().includes('The page could not be loaded')).toBe(failed)
})
