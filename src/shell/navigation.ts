import { type LocationQuery, type Router, useRoute } from 'vue-router'

/** A route's values as a screen reads them: texts of the address, and whatever travelled beside it. */
export type Query = Record<string, unknown>

/** What may never stand in the address or its history, whoever sends it. */
const SECRETS = ['password', 'sid']

/** Values beside the address, by the place in the history. After a reload they are gone. */
const luggage = new Map<number, Query>()
/** Of the navigation that is under way; a step back unpacks nothing. */
let packed: Query | undefined
let router: Router

const position = () => (history.state?.position as number | undefined) ?? 0
const fitsAddress = (name: string, value: unknown) =>
  !SECRETS.includes(name) && (typeof value === 'string' || typeof value === 'number')

function pack(query: Query) {
  const values = Object.entries(query).filter(([, value]) => value !== undefined)
  packed = Object.fromEntries(values.filter(([name, value]) => !fitsAddress(name, value)))
  return Object.fromEntries(values.filter(([name, value]) => fitsAddress(name, value))) as Record<
    string,
    string | number
  >
}

/** Opens a screen on top of this one. */
export const go = (path: string, query: Query = {}) => router.push({ path, query: pack(query) })

/** Opens a screen in place of this one. */
export const replace = (path: string, query: Query = {}) => router.replace({ path, query: pack(query) })

export const goBack = (screens = 1) => router.go(-screens)

/** Screens come with their rooms. What would lead to one that isn't there yet is not offered. */
export const hasScreen = (path: string) => router.getRoutes().some((route) => route.path === path)

/** What this screen was opened with. */
export function useQuery<T extends Query = Query>(): Partial<T> {
  return { ...useRoute().query, ...luggage.get(position()) } as Partial<T>
}

const secretsIn = (query: LocationQuery) => SECRETS.filter((name) => name in query)

/** The phone may open a screen with the login in its address: it moves beside the address before anything is shown. */
export function carryLuggage(given: Router) {
  router = given
  router.beforeEach((to) => {
    const secrets = secretsIn(to.query)
    if (!secrets.length) return
    const query = { ...to.query }
    packed = { ...packed }
    for (const name of secrets) {
      packed[name] = query[name]
      delete query[name]
    }
    return { path: to.path, query, replace: true }
  })
  router.afterEach((_to, _from, failure) => {
    if (packed && !failure) luggage.set(position(), packed)
    packed = undefined
  })
}
