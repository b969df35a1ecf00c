import { onForegroundChange } from '../platform/bridge/phone'

// What the app knows of its user's coming and going. The page may also be open while they sleep.

/** When the user has opened the app or another screen. */
let cameAt = 0
/** When the user has come back to the app, which was in the background. */
let returnedAt = 0

/** After this time the user may be asleep, with the screen still open, in milliseconds. */
const AWAKE = 60_000

/** The user has opened the app or another screen. */
export function noteComing() {
  cameAt = Date.now()
}
onForegroundChange((isHere) => {
  if (isHere) returnedAt = Date.now()
})

/** The user has just opened the app, or come from another screen. */
export const hasJustCome = (now = Date.now()) => now - cameAt < AWAKE

/** The user has just come back to the app. At night this may be only a glance at the phone. */
export const hasJustReturned = (now = Date.now()) => now - returnedAt < AWAKE

/** How long a user who has come or returned had to wait until this time, in milliseconds. */
export const delayUntil = (time: number) => Math.max(0, time - Math.max(cameAt, returnedAt))
