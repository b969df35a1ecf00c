/*
 * Checks which page the help functions ask the phone to open, by reading the messages that the app
 * has sent out to the simulated phone. The document list comes from local storage, where a test
 * puts it before the call.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest'
import type { World } from '../../sim/world'
import { openWorld } from '../../tests/world'
import { DEVICE_TYPE_R600 } from '../devices/kinds/codes'
import { loadTexts } from '../i18n'
import { local } from '../platform/storage/local'
import { getNewestUrl, goDeviceConnectFailed, goH5Page } from './help'

let world: World
const opened = () => world.phone.frames.filter(({ out }) => out).map(({ message }) => message.data)

beforeAll(() => loadTexts('en-us'))
beforeEach(() => {
  world = openWorld()
})

it('adds the app’s parameters to the address of a web page, and the caller can replace them', () => {
  // The replaced `channelId` keeps its place among the standard fields, and its space is encoded.
  // An undefined value stays in the query as an empty one.
  goH5Page('https://help.example/faq', 1, { channelId: '9 9', category: undefined })
  // Type 3 is `NO_PAGE`, so this call sends nothing and the list below has one entry.
  goH5Page('https://help.example/nowhere', 3)
  expect(opened()).toEqual([
    {
      type: 1,
      url: 'https://help.example/faq',
      query: 'plat=android&lang=en-us&channelId=9%209&isIphoneX=0&channelName=velorenta&category=',
    },
  ])
})

it('of several documents with the same key it opens the first help page, and the last terms', () => {
  const descriptions = ['r600_connect_fail', 'terms'].flatMap((type) => [
    { type, content: `https://help.example/${type}/1` },
    { type, content: `https://help.example/${type}/2` },
  ])
  local.set('documents', { version: '1', descriptions })
  goDeviceConnectFailed(DEVICE_TYPE_R600)
  expect(opened()).toMatchObject([{ url: 'https://help.example/r600_connect_fail/1' }])
  expect(getNewestUrl('terms')).toBe('https://help.example/terms/2')
})
