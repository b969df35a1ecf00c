import { ref } from 'vue'
import { onForegroundChange } from '../platform/bridge/phone'
import { isWithin } from '../platform/time/clock'
import { MS_PER_MINUTE } from '../platform/time/units'

// What the app knows of its user's coming and going. The page may also be open while they sleep.

/** When the user has opened the app or another screen. */
export let cameAt = 0
/** When the user has come back to the app, which was in the background. */
let returnedAt = 0
/** When the app has gone to the background. */
let leftAt = 0
/** The app is in the background. */
export let isAway = false

/** The user has opened the app or another screen. */
export function noteComing() {
  cameAt = Date.now()
}
onForegroundChange((isHere) => {
  isAway = !isHere
  if (isHere) returnedAt = Date.now()
  else leftAt = Date.now()
})

/** The phone may also load the page while it is hidden, and its user asleep. They come when they first see it. */
export const isSeen = ref(false)
export function noteSight() {
  if (document.hidden || isSeen.value) return
  isSeen.value = true
  noteComing()
}
document.addEventListener('visibilitychange', noteSight)

/** The longest time that a user waits for the server, and looks at something else meanwhile, in milliseconds. */
const PATIENCE = 15 * MS_PER_MINUTE

/**
 * Whether this was within the last minute. After that the user may be asleep, with the screen still open. `servedAt`:
 * until then they had to wait, which doesn't count.
 */
function isJustNow(time: number, servedAt: number) {
  const wait = Math.min(Math.max(0, servedAt - time), PATIENCE)
  return isWithin(MS_PER_MINUTE, time + wait)
}

/** The user has just opened the app, or come from another screen. */
export const hasJustCome = (servedAt = 0) => isJustNow(cameAt, servedAt)

/** The user has opened the app or another screen, and the app was in front since then. */
export const hasStayed = () => cameAt >= leftAt

/** The user has just come back to the app. At night this may be only a glance at the phone. */
export const hasJustReturned = (servedAt = 0) => isJustNow(returnedAt, servedAt)
