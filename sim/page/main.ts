import './page.css'
import { knowUser } from './knownUser'
import { openPhone, type SimulatedPhone } from './openPhone'

declare global {
  interface Window {
    /** For the app's page, the journeys and the browser's console. */
    phone?: SimulatedPhone
  }
}

// Parameters of the address. `user`: log in this known user. `now`: the world's time at the start. `terse`: terse
// answers. `bare`: no controls beside the phone. `closed`: don't open the app yet. All others are properties of the
// phone.
const { bare, closed, now, user, terse, ...wished } = Object.fromEntries(new URLSearchParams(location.search))
const phone = await openPhone(wished, { start: now ? Date.parse(now) : undefined, terse: terse !== undefined })
window.phone = phone
if (user) knowUser(phone.world, user)
if (closed === undefined) phone.restart()
if (bare === undefined) import('./controls').then(({ showControls }) => showControls(phone))
