/*
 * An `img` appears for a full https address, but not for a data URL, an address without a scheme
 * or an empty one.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import UserPicture from './UserPicture.vue'

test.each([
  ['https://api.velorenta.example/avatar/1001.png', true],
  ['data:image/svg+xml,<svg/>', false],
  ['//tracker.example/x.png', false],
  ['', false],
])('the picture at "%s" is loaded: %j', (avatar, loaded) => {
  expect(
    mount(UserPicture, { props: { avatar, gender: 2 } })
      .find('img')
      .exists(),
  ).toBe(loaded)
})
