import { loadRouteLocation, type Router, useRoute } from 'vue-router'
import { phone } from '../platform/bridge/phone'
import { jsonOf, type Reader } from '../platform/read'
import { noteComing, noteSight } from './presence'

/** The values with which a screen was opened: texts from the address, and other values from `routeState`. */
export type Query = Record<string, unknown>

/** Values that must not stay in the address or in the browser's history. */
const SECRETS = ['password', 'sid']

/**
 * Values that aren't in the address. The browser's history has only their keys. The keys start at the current time, so
 * that no later page load uses the same one.
 */
const routeState = new Map<number, Query>()
let lastKey = Date.now()
let router: Router

const fitsAddress = (name: string, value: unknown) =>
  !SECRETS.includes(name) && (typeof value === 'string' || typeof value === 'number')

function pack(given: Query) {
  const values = Object.entries(given).filter(([, value]) => value !== undefined)
  const hidden = values.filter(([name, value]) => !fitsAddress(name, value))
  const query = Object.fromEntries(values.filter(([name, value]) => fitsAddress(name, value)))
  if (hidden.length) routeState.set(++lastKey, Object.fromEntries(hidden))
  return { query: query as Record<string, string | number>, state: { routeState: hidden.length ? lastKey : null } }
}

/** `isFromApp` in the history's state marks screens that the app itself has opened. */
function locationOf(path: string, given: Query) {
  const { query, state } = pack(given)
  return { path, query, state: { ...state, isFromApp: true } }
}

/** Opens a screen on top of this one. */
export const go = (path: string, query: Query = {}) => router.push(locationOf(path, query))

/** Opens a screen in place of this one. */
export const replace = (path: string, query: Query = {}) => router.replace(locationOf(path, query))

/**
 * Opens a screen whose path comes from this screen's query. As the query may come from an address, the new screen isn't
 * marked as opened by the app.
 */
export const replaceFromQuery = (path: string) => router.replace({ path, ...pack({}) })

/** Loads a screen's code before it is opened. If that fails, opening the screen loads it again. */
export const prepare = (path: string) => loadRouteLocation(router.resolve(path)).catch(() => undefined)

/** The user has come back to this screen from a later one. */
export const cameBack = () => Boolean(history.state?.forward)

/** When the phone has opened this screen, there is none to go back to, so it leads home. */
export const goBack = (screens = 1) => (history.state?.back === null ? replace('/index') : router.go(-screens))

/** Paths of the previous screens, by their position in the history. Those before a page load are unknown. */
const trail: string[] = []

/** Goes back to the last screen that fits. If there is none, `otherwise` replaces this screen. */
export function goBackTo(fits: (path: string) => boolean, otherwise: string, query?: Query) {
  const { position } = history.state
  let place = position - 1
  while (trail[place] && !fits(trail[place])) place--
  return trail[place] ? router.go(place - position) : replace(otherwise, query)
}

/** Goes back like the phone's back key. From the first screen that leads back to the phone app. */
export async function goBackByPhone() {
  const answer = await phone.ask('page/back')
  if (!answer.ok) goBack()
}

/** The values with which this screen was opened. */
export function useQuery<T extends Query = Query>(): Partial<T> {
  return { ...useRoute().query, ...routeState.get(history.state?.routeState) } as Partial<T>
}

/** Adds values to them, which the screen gets again when the user comes back to it. */
export function keepForReturn(values: Query) {
  routeState.set(++lastKey, { ...routeState.get(history.state?.routeState), ...values })
  history.replaceState({ ...history.state, routeState: lastKey }, '')
}

/** One of these values that is a record. In the address it is JSON. */
export const useRecord = <T>(name: string, read: Reader<T>) => jsonOf(read)(useQuery()[name])

/** After a reload the values that weren't in the address are lost. */
export const hasLostRecords = () => Boolean(history.state?.routeState) && !routeState.has(history.state.routeState)

let opened = 0

/** The phone has opened this screen, and the user hasn't opened another one since. */
export const isFirstScreen = () => opened <= 1

/**
 * The user has opened this screen from another one. A screen that was opened by an address must not make a device do
 * anything by itself, because the address may come from an attacker.
 */
export const cameByTap = () => !isFirstScreen() && Boolean(history.state?.isFromApp)

const screenListeners: ((path: string) => void)[] = []

/** Calls `act` at each change of the screen, until the page is reloaded. For alerts that belong to one screen. */
export const onScreenChange = (act: (path: string) => void) => screenListeners.push(act)

/**
 * Connects these functions to the router. The phone may open a screen with a login in the address: that moves to
 * `routeState` before the screen is shown.
 */
export function connectRouter(given: Router) {
  router = given
  noteSight()
  router.afterEach((to, from, failure) => {
    if (failure) return
    trail[history.state?.position] = to.path
    if (to.path === from.path) return
    opened++
    noteComing()
    for (const act of screenListeners) act(to.path)
  })
  router.beforeEach(({ path, query }) => {
    if (SECRETS.some((name) => name in query)) return { path, ...pack(query), replace: true }
  })
}
