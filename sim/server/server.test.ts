/*
 * Sends requests to the simulated server in two ways, straight from the phone and as the fetch of
 * a page, and checks how faults, refusals and lost connections come out of each. Answers depend on
 * mocked timers, so both helpers start the request first and then advance the time. Each test gets
 * its own world, so faults and switches set in one don't reach the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { env } from '../../src/platform/config'
import { openWorld } from '../../tests/world'
import type { Fault } from '../faults'
import { fetchAcross } from '../phone/crossOrigin'
import type { World } from '../world'
import type { WebReply } from './server'

const PATH = '/pro/other/description/get'
const address = `${env.kelvanorHost.OTHER}${PATH}?lang=en&name=hrv`

let world: World

beforeEach(() => {
  world = openWorld()
})

/** A request through the phone. */
const receive = (path: string) =>
  new Promise<WebReply>((resolve) => {
    const param = { lang: 'en', name: 'hrv' }
    const request = { method: 'get' as const, url: env.kelvanorHost.OTHER + path, header: {}, param, contentType: 1 }
    world.server.receive(request, resolve)
    // For `PATH` an answer takes 60 ms, so 100 ms are enough.
    vi.advanceTimersByTime(100)
  })

const fetched = (init?: RequestInit) => {
  // Awaiting the answer here would hang, because nothing would advance the timers.
  const answer = fetchAcross(world.phone, new Request(address, init))
  vi.advanceTimersByTime(100)
  return answer
}

// 500 lies between 400 and 599 and becomes the HTTP status. 2009 doesn't, so it travels in the
// body with HTTP status 200.
test.each<[Fault, number, unknown, string]>([
  [{ refuse: 500 }, 500, '', ''],
  [{ answer: '<html>busy</html>' }, 200, '<html>busy</html>', '<html>busy</html>'],
  [{ refuse: 2009, message: 'later' }, 200, { status: 2009, msg: 'later' }, '{"status":2009,"msg":"later"}'],
])('a fault %j reaches the phone and the page', async (fault, status, data, text) => {
  world.faults.set(PATH, fault)
  expect(await receive(PATH)).toMatchObject({ status, data })
  const response = await fetched()
  expect([response.status, await response.text()]).toEqual([status, text])
})

test('an unknown path is refused and reported as an error of the world', async () => {
  expect((await receive('/pro/data/top')).status).toBe(404)
  expect(world.errors.splice(0)).toEqual(['the server does not know GET /pro/data/top'])
})

test('a request of the page itself may only have headers that the server allows for other origins', async () => {
  const allowed = await fetched({ headers: { 'S-sid': 'S1', 'S-channelId': '14200', 'Accept-Language': 'en-us' } })
  expect((await allowed.json()).data.title).toBe('Heart rate variability')
  expect(world.errors).toEqual([])
  await expect(fetched({ headers: { 'S-userId': '1001' } })).rejects.toThrow(TypeError)
  expect(world.errors.splice(0)).toEqual(['a page of another origin may not send s-userid'])
})

test('a request of the page fails without network, or when the page cancels it', async () => {
  world.faults.set(PATH, { silent: true })
  const cancel = new AbortController()
  // The silent fault leaves this request pending although 100 ms have passed, so there is still
  // something to cancel.
  const waiting = fetched({ signal: cancel.signal })
  cancel.abort()
  await expect(waiting).rejects.toMatchObject({ name: 'AbortError' })
  world.phone.switches.network = 0
  await expect(fetched()).rejects.toThrow(TypeError)
})
