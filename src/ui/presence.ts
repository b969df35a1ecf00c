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

/** How long the user had to wait until this time, since they have come and since they have returned, in milliseconds. */
export const delaysUntil = (time: number) => ({
  coming: Math.max(0, time - cameAt),
  returning: Math.max(0, time - returnedAt),
})
