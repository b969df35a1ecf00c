import './page.css'
import { knowUser } from './knownUser'
import { openPhone, type SimulatedPhone } from './openPhone'

declare global {
  interface Window {
    /** For the app's page, for journeys and for whoever has the console open. */
    phone?: SimulatedPhone
  }
}

/**
/**
 * The address may ask for another phone, for somebody who has used it before, for a world that begins at another time or
 * answers tersely, and for a phone without the controls beside it or with the app still closed.
 */
const { bare, closed, now, user, terse, ...wished } = Object.fromEntries(new URLSearchParams(location.search))
const phone = await openPhone(wished, { start: now ? Date.parse(now) : undefined, terse: terse !== undefined })
window.phone = phone
if (user) knowUser(phone.world, user)
if (closed === undefined) phone.restart()
if (bare === undefined) import('./controls').then(({ showControls }) => showControls(phone))
