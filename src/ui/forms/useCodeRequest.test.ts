/*
 * Runs the code button against a simulated server and phone, and reads from its text how a request
 * went. An effect scope stands for the screen, and stopping it closes that screen. The tests move
 * the clock themselves, and the letters collected by the world show whether a code went out.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { World } from '../../../sim/world'
import { openWorld } from '../../../tests/world'
import { api } from '../../platform/server/client'
import { connectSession } from '../../store/session'
import { useCodeRequest } from './useCodeRequest'

const NEW = 'new@example.com'

let world: World
let scope: ReturnType<typeof effectScope>

beforeEach(() => {
  world = openWorld()
  connectSession()
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
})

/**
 * The countdown registers its cleanup with `onScopeDispose`, so the button has to be created
 * inside a scope that is still active.
 */
const codeButton = () =>
  scope.run(() => useCodeRequest({ send: api.sendRegisterCode })) as ReturnType<typeof useCodeRequest>
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const codes = () => world.letters.filter(({ to }) => to === NEW).length

it('counts down after a code was sent, and then allows another one', async () => {
  const button = codeButton()
  button.ask(NEW)
  await pass(0)
  expect(button.text).toBe('-60S')
  await pass(1)
  // Ignored, because `seconds` isn't 0 yet. That is why only one code is counted below.
  button.ask(NEW)
  // The half second keeps the check between two ticks: after 30.5 seconds 30 ticks have passed,
  // and 60 - 30 are left.
  await pass(29.5)
  expect([button.text, button.isWaiting, codes()]).toEqual(['-30S', true, 1])
  await pass(30)
  expect([button.text, button.isWaiting]).toEqual(['checkout_retry', false])
  button.ask(NEW)
  await pass(1)
  expect(codes()).toBe(2)
})

it('continues with the right time after the phone was asleep', async () => {
  const button = codeButton()
  button.ask(NEW)
  await pass(2)
  // This moves the clock without firing timers, as sleep does. The next tick finds about 8 of the
  // 60 seconds left, where counting ticks would still show more than 55.
  vi.setSystemTime(Date.now() + 50_000)
  await pass(1)
  expect(Number.parseInt(button.text, 10)).toBeGreaterThan(-9)
})

it.each([
  ['the server gives out no code', '/pro/account/servercode', { refuse: 1005 }, 'get_check_code'],
  ['the phone signs nothing', 'data/verify/securityCode', { refuse: -3 }, 'get_check_code'],
  ['the phone has no number', 'other/getUUID', { answer: { UUID: '' } }, 'get_check_code'],
  ['the name is taken', '/pro/account/register/code', { refuse: 2030 }, 'get_check_code'],
  ['the phone never answers', 'data/verify/securityCode', { silent: true as const }, 'get_check_code'],
  ['the server never answers', '/pro/account/register/code', { silent: true as const }, 'get_check_code'],
  ['the server refuses for another reason', '/pro/account/register/code', { refuse: 1005 }, '-59S'],
])('when %s the button shows the right text', async (_, name, fault, text) => {
  const button = codeButton()
  world.faults.set(name, fault)
  button.ask(NEW)
  // A silent partner is noticed only after a timeout. By 61 seconds a countdown that had simply
  // run out would show `checkout_retry`, so the other text comes from `giveUp`.
  await pass('silent' in fault ? 61 : 1.4)
  expect([button.text, codes()]).toEqual([text, 0])
})

it.each([
  [undefined, 'get_check_code'],
  [[], '-59S'],
])('after too many requests, with %j as retry codes, the button shows %s', async (retryCodes, text) => {
  // An explicit undefined still selects the default codes, which include 2009. An empty list
  // replaces them, so the countdown goes on.
  const request = scope.run(() => useCodeRequest({ send: api.sendResetCode, retryCodes }))
  world.faults.set('/pro/account/pwd/forget/setp1', { refuse: 2009 })
  request?.ask('anna@example.com')
  await pass(1.4)
  expect(request?.text).toBe(text)
})

it('stops counting when the screen closes', async () => {
  const button = codeButton()
  button.ask(NEW)
  await pass(0.05)
  scope.stop()
  await pass(5)
  expect(button.text).toBe('get_check_code')
})
