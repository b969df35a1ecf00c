/*
 * Checks which of nickname, address and number a user sees as their own name, and the cut after 16
 * characters.
 */
import { expect, it } from 'vitest'
import { displayName } from './displayName'

// "Annabelle of the" and "annabelle@exampl" have exactly 16 characters. The number has 15 with its
// prefix, so the cut, which comes first, loses no digit.
it.each([
  ['a nickname, cut', { nickname: 'Annabelle of the Moonlight' }, 'Annabelle of the'],
  ['the number behind a hidden nickname', { nickname: '138*******1', mobile: '+86 13800001111' }, '13800001111'],
  ['the e-mail address without a nickname', { email: 'annabelle@example.com' }, 'annabelle@exampl'],
  ['the number where the address is blank', { email: ' ', mobile: '+86 13800001111' }, '13800001111'],
])('shows %s', (_, user, name) => {
  expect(displayName({ nickname: '', email: '', mobile: '', ...user })).toBe(name)
})
