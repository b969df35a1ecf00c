/*
 * Drives the navigation functions with a real router on the hash of the address. Each screen notes
 * its path and query during setup, so `opened` is a log of the screens as they were created. The
 * tests compare that log with the address and the history's state, to see which values travel
 * openly and which stay in memory.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createRouter, createWebHashHistory, type Router, RouterView } from 'vue-router'
import { connectRouter, go, goBack, replace, useQuery } from './navigation'

const lamp = { deviceId: '53000001' }
let router: Router
/** The query of each opened screen. */
let opened: unknown[]

const screen = (path: string) => ({
  path,
  component: {
    setup() {
      opened.push([path, useQuery()])
      return () => path
    },
  },
})

const arrivesAt = (path: string) => vi.waitFor(() => expect(opened.slice(-1)[0]).toContain(path))

beforeEach(async () => {
  opened = []
  location.hash = '#/friends?sid=S1&userId=7'
  router = createRouter({ history: createWebHashHistory(), routes: ['/friends', '/lamp', '/alarm'].map(screen) })
  // The guard must be registered before mounting, since installing the router starts the first
  // navigation. Otherwise the screen would be opened with the login still in its address.
  connectRouter(router)
  mount(RouterView, { global: { plugins: [router] } })
  await arrivesAt('/friends')
})
enableAutoUnmount(afterEach)
afterEach(() => {
  location.hash = ''
})

test('when the phone opens a screen with a login in its address, the login is read and removed from the address', async () => {
  expect(opened).toEqual([['/friends', { sid: 'S1', userId: '7' }]])
  expect(location.hash).toBe('#/friends?userId=7')
})

test('passwords and records are not put into the address, and are still available after going back', async () => {
  go('/lamp', { device: lamp, password: 'starlight2', deviceType: 53 })
  await arrivesAt('/lamp')
  expect(location.hash).toBe('#/lamp?deviceType=53')
  // The history holds just a numeric key for the hidden values, which `useQuery` looks up in
  // `routeState`.
  expect(JSON.stringify(history.state)).not.toContain('starlight2')
  await go('/alarm')
  goBack()
  await vi.waitFor(() => expect(opened).toHaveLength(4))
  // `deviceType` was given as a number, but comes back from the address as text.
  const lampScreen = ['/lamp', { device: lamp, password: 'starlight2', deviceType: '53' }]
  expect(opened.slice(1)).toEqual([lampScreen, ['/alarm', {}], lampScreen])
  await replace('/alarm')
  // The lamp's values must not reach the screen that replaces it: with nothing to hide, `pack`
  // sets the key to null.
  expect(opened[4]).toEqual(['/alarm', {}])
})

test('after two quick taps the screen still gets its record', async () => {
  // The second call overtakes the first navigation before it has finished. Each call stores the
  // record under a key of its own, so the one that arrives finds it.
  go('/lamp', { device: lamp })
  go('/lamp', { device: lamp })
  await arrivesAt('/lamp')
  expect(opened.slice(1)).toEqual([['/lamp', { device: lamp }]])
})
