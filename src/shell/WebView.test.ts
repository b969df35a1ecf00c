/*
 * Checks which addresses the web page screen puts into its frame. A full http or https address is
 * framed after percent-decoding; any other given text shows a message instead, and no address at
 * all shows neither.
 */
import { mount } from '@vue/test-utils'
import { beforeAll, expect, test, vi } from 'vitest'
import { loadTexts } from '../i18n'
import { useQuery } from './navigation'
import WebView from './WebView.vue'

vi.mock('./navigation')
beforeAll(() => loadTexts('en-us'))

function open(url?: string) {
  vi.mocked(useQuery).mockReturnValue({ url })
  // A shallow mount stubs child components. `QvPage` stays real, so that the content inside it is
  // rendered.
  return mount(WebView, { shallow: true, global: { stubs: { QvPage: false } } })
}

test.each([
  ['https://help.example/night?x=1%26y', 'https://help.example/night?x=1&y'],
  [encodeURIComponent('http://help.example/'), 'http://help.example/'],
])('%s is framed', (url, address) => {
  const page = open(url)
  expect(page.find('iframe').attributes('src')).toBe(address)
  expect(page.text()).not.toContain('could not be loaded')
})

// The last one breaks off inside an escape, for which `decodeURIComponent` throws.
test.each([
  'javascript:alert(1)',
  'JavaScript%3Aalert(1)',
  ' javascript:alert(1)',
  'data:text/html,<script>alert(1)</script>',
  'help.html',
  'https://',
  '%E0%A4%A',
])('%s loads nothing, and the user reads so', (url) => {
  const page = open(url)
  expect(page.find('iframe').exists()).toBe(false)
  expect(page.text()).toContain('The page could not be loaded')
})

test('without an address the page waits', () => {
  const page = open()
  expect(page.find('iframe').exists()).toBe(false)
  expect(page.text()).not.toContain('could not be loaded')
})
