import { loadRouteLocation, type Router, useRoute } from 'vue-router'
import { phone } from '../platform/bridge/phone'
import { jsonOf, type Reader } from '../platform/read'

/** A route's values as a screen reads them: texts of the address, and whatever travelled beside it. */
export type Query = Record<string, unknown>

/** What may never stand in the address or its history, whoever sends it. */
const SECRETS = ['password', 'sid']

/** Values beside the address. The history holds only their numbers, which no later page load gives out again. */
const routeState = new Map<number, Query>()
let newest = Date.now()
let router: Router

const fitsAddress = (name: string, value: unknown) =>
  !SECRETS.includes(name) && (typeof value === 'string' || typeof value === 'number')

function pack(given: Query) {
  const values = Object.entries(given).filter(([, value]) => value !== undefined)
  const beside = values.filter(([name, value]) => !fitsAddress(name, value))
  const query = Object.fromEntries(values.filter(([name, value]) => fitsAddress(name, value)))
  if (beside.length) routeState.set(++newest, Object.fromEntries(beside))
  return { query: query as Record<string, string | number>, state: { routeState: beside.length ? newest : null } }
}

/** The history remembers that the app itself leads to a screen. */
function lead(path: string, given: Query) {
  const { query, state } = pack(given)
  return { path, query, state: { ...state, isLed: true } }
}

/** Opens a screen on top of this one. */
export const go = (path: string, query: Query = {}) => router.push(lead(path, query))

/** Opens a screen in place of this one. */
export const replace = (path: string, query: Query = {}) => router.replace(lead(path, query))

/**
 * Opens the screen that this one's query names. An address may have named it: then the history doesn't remember it as
 * one that the app itself leads to.
 */
export const replaceAsAsked = (path: string) => router.replace({ path, ...pack({}) })

/** Brings a screen's code before it is opened. If that fails, opening it tries again. */
export const prepare = (path: string) => loadRouteLocation(router.resolve(path)).catch(() => undefined)

/** The user was on this screen before, and has come back from one that it led to. */
export const cameBack = () => Boolean(history.state?.forward)

export const goBack = (screens = 1) => router.go(-screens)

/**
 * The paths of the screens behind this one, by their place in the history. Those of an earlier page load are unknown.
 */
const trail: string[] = []

/** Back to the last screen that fits, however many lie between. Without one another opens in place of this. */
export function goBackTo(fits: (path: string) => boolean, otherwise: string, query?: Query) {
  const { position } = history.state
  let place = position - 1
  while (trail[place] && !fits(trail[place])) place--
  return trail[place] ? router.go(place - position) : replace(otherwise, query)
}

/** Back as the phone does it: behind the first screen lies its own app. */
export async function goBackByPhone() {
  const answer = await phone.ask('page/back')
  if (!answer.ok) goBack()
}

/** What this screen was opened with. */
export function useQuery<T extends Query = Query>(): Partial<T> {
  return { ...useRoute().query, ...routeState.get(history.state?.routeState) } as Partial<T>
}

/** A record that this screen was opened with: it travels beside the address, or as text in it. */
export const useRecord = <T>(name: string, read: Reader<T>) => jsonOf(read)(useQuery()[name])

/** After a reload the screen is there again, but not what travelled beside its address. */
export const hasLostRecords = () => Boolean(history.state?.routeState) && !routeState.has(history.state.routeState)

let opened = 0

/** The phone opened this screen itself; nobody has been on another one since. */
export const isFirstScreen = () => opened <= 1

/**
 * Somebody has tapped their way to this screen. One that an address has opened may show what it can do, but makes no
 * device do it: anybody can write an address.
 */
export const cameByTap = () => !isFirstScreen() && Boolean(history.state?.isLed)

const leavings: ((path: string) => void)[] = []

/** For what lies over the screens and belongs to the one that put it there. Lasts as long as the page. */
export const onScreenChange = (act: (path: string) => void) => leavings.push(act)

/** The phone may open a screen with the login in its address: it moves beside the address before anything is shown. */
export function carryLuggage(given: Router) {
  router = given
  router.afterEach((to, from, failure) => {
    if (failure) return
    trail[history.state?.position] = to.path
    if (to.path === from.path) return
    opened++
    for (const act of leavings) act(to.path)
  })
  router.beforeEach(({ path, query }) => {
    if (SECRETS.some((name) => name in query)) return { path, ...pack(query), replace: true }
  })
}
