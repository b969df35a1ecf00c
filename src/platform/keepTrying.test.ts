/*
 * Runs `keepTrying` through hours of simulated time and counts the tries. The first one begins at
 * once, so the expected counts follow from the pauses after it.
 */
import { expect, test } from 'vitest'
import { openWorld, pass } from '../../tests/world'
import { followNetwork } from '../store/followPhone'
import { keepTrying } from './keepTrying'
import { MS_PER_HOUR, MS_PER_MINUTE } from './time/units'

/** A request to a server that refuses until it is repaired. */
function refused(options?: Parameters<typeof keepTrying>[1]) {
  const server = { tries: 0, works: false }
  const trying = keepTrying(async () => {
    server.tries++
    return server.works
  }, options)
  trying.start()
  return { ...trying, server }
}

test('tries ever more rarely, until it succeeds', async () => {
  openWorld()
  const { server, stop } = refused()
  await pass(MS_PER_MINUTE)
  // The pauses are 5, 10, 20 and 40 seconds, so tries begin at 0, 5, 15 and 35; the next is due at
  // 75.
  expect(server.tries).toBe(4)
  await pass(8 * MS_PER_HOUR)
  expect(server.tries).toBeLessThan(60)
  server.works = true
  await pass(10 * MS_PER_MINUTE)
  const { tries } = server
  await pass(MS_PER_HOUR)
  expect(server.tries).toBe(tries)
  stop()
})

test('goes on after a failure that happened elsewhere, but not at once', async () => {
  openWorld()
  const { server, tryLater, stop } = refused()
  server.works = true
  await pass(MS_PER_HOUR)
  const { tries } = server
  tryLater()
  await pass(4000)
  expect(server.tries).toBe(tries)
  await pass(MS_PER_HOUR)
  expect(server.tries).toBe(tries + 1)
  stop()
})

test('can also ask regularly, for what may end at any time', async () => {
  openWorld()
  // With both pauses equal, doubling has no effect: tries at 0, 3, ... 60 minutes make 21.
  const { server, stop } = refused({ pause: 3 * MS_PER_MINUTE, longest: 3 * MS_PER_MINUTE })
  await pass(MS_PER_HOUR)
  expect(server.tries).toBe(21)
  stop()
})

test('waits for the network and for the user, and tries at once when they come back', async () => {
  const { phone } = openWorld()
  followNetwork()
  const { server, stop } = refused()
  await pass(1000)
  phone.change({ network: 0 })
  await pass(MS_PER_HOUR)
  // Without a network the timer only plans the next pause, and `work` isn't called.
  expect(server.tries).toBe(1)
  phone.change({ network: 2 })
  await pass(1000)
  expect(server.tries).toBe(2)

  phone.background()
  await pass(MS_PER_HOUR)
  expect(server.tries).toBe(2)
  phone.foreground()
  await pass(1000)
  expect(server.tries).toBe(3)

  stop()
  phone.background()
  phone.foreground()
  await pass(MS_PER_HOUR)
  expect(server.tries).toBe(3)
})

test('tries soon again when a success is lost, but ever more rarely when none lasts', async () => {
  openWorld()
  const connection = { tries: 0, lasts: MS_PER_HOUR }
  const { start, lose, stop } = keepTrying(async () => {
    connection.tries++
    setTimeout(lose, connection.lasts)
    return true
  })
  start()
  await pass(3 * MS_PER_HOUR + MS_PER_MINUTE)
  // Each success lasts an hour, which resets the pause to 5 seconds: tries at 0, 3605, 7210 and
  // 10815 seconds.
  expect(connection.tries).toBe(4)
  // One second is shorter than the first pause, so `lose` doesn't reset it and it keeps doubling.
  connection.lasts = 1000
  await pass(8 * MS_PER_HOUR)
  expect(connection.tries).toBeLessThan(70)
  // A pending `lose` may still fire after this, but plans nothing once stopped.
  stop()
  const { tries } = connection
  await pass(MS_PER_HOUR)
  expect(connection.tries).toBe(tries)
})
