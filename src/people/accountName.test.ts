/*
 * Checks both forms of another person's name, the short one for lists and the whole nickname, for
 * each source that the name can come from.
 */
import { expect, test } from 'vitest'
import { showName, showNickname } from './accountName'

// Only account names are masked: "+86 13800001111" loses its prefix, then its first three digits
// become "XXX". The own name for a friend is shown as typed, and `showNickname` ignores it.
test.each([
  ['the user’s own name for a friend', { remarkName: 'Next door', nickname: 'Noah' }, 'Next door', 'Noah'],
  ['the last word of a nickname', { nickname: 'Anna of the Moonlight' }, 'Moonlight', 'Anna of the Moonlight'],
  ['a hidden account name', { nickname: 'noah@example.com' }, 'XXXh@example.com', 'XXXh@example.com'],
  ['the address without a nickname', { email: 'noah@example.com' }, 'XXXh@example.com', 'XXXh@example.com'],
  ['the number without an address', { mobile: '+86 13800001111' }, 'XXX00001111', 'XXX00001111'],
  ['nothing when no name is known', {}, '', ''],
])('other people are shown by %s', (_, person, name, nickname) => {
  // The empty nickname comes before the spread, so a nickname in the row replaces it.
  expect([showName({ nickname: '', ...person }), showNickname({ nickname: '', ...person })]).toEqual([name, nickname])
})
