import { mount } from '@vue/test-utils'
import { beforeAll, expect, test, vi } from 'vitest'
import { loadTexts } from '../i18n'
import { useQuery } from '../ui/navigation'
import WebView from './WebView.vue'
import { webAddress } from './webAddress'

vi.mock('../ui/navigation')
beforeAll(() => loadTexts('en-us'))

test.each([
  ['https://help.example/night?x=1%26y', 'https://help.example/night?x=1&y'],
  [encodeURIComponent('http://help.example/'), 'http://help.example/'],
])('%s is framed', (url, address) => expect(webAddress(url)).toBe(address))

test.each([
  ['javascript:alert(1)', true],
  ['JavaScript%3Aalert(1)', true],
  [' javascript:alert(1)', true],
  ['data:text/html,<script>alert(1)</script>', true],
  ['help.html', true],
  ['https://', true],
  ['%E0%A4%A', true],
  [undefined, false],
])('%s is not, and the user reads that it failed: %j', (url, failed) => {
  vi.mocked(useQuery).mockReturnValue({ url })
  const page = mount(WebView, { shallow: true, global: { stubs: { QvPage: false } } })
  expect(page.find('iframe').exists()).toBe(false)
  expect(page.text().includes('The page could not be loaded')).toBe(failed)
})
