/*
 * Checks that both login values are found wherever they stand in the header, and that no cookie
 * text is written without a `sid`.
 */
import { expect, it } from 'vitest'
import { cookieText, readCookie } from './session'

it.each([
  ['sid=S1; remember=R1; Path=/', { sid: 'S1', remember: 'R1' }, 'sid=S1;remember=R1'],
  ['sid=abc;path=/;x=1;', { sid: 'abc' }, 'sid=abc'],
  ['Path=/; sid=abc', { sid: 'abc' }, 'sid=abc'],
  ['remember=R1; Path=/', { remember: 'R1' }, ''],
  [undefined, {}, ''],
])('reads the login of "%s"', (line, cookie, text) => {
  expect(readCookie(line)).toEqual(cookie)
  expect(cookieText(cookie)).toBe(text)
})
