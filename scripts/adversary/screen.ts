// These functions run in the app's page, so they can't use anything outside of themselves.

/** Waits until all animations that end have ended. */
export async function settle() {
  const isPassing = ({ playState, effect }: Animation) =>
    playState === 'running' && effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY
  do await new Promise(requestAnimationFrame)
  while (document.getAnimations().some(isPassing))
}

/** What a tap on the middle of this element would touch. */
export function tellTouched(element: Element) {
  element.scrollIntoView({ block: 'nearest' })
  const { left, top, width, height } = element.getBoundingClientRect()
  const touched = document.elementFromPoint(left + width / 2, top + height / 2)
  const isItself = touched && (element.contains(touched) || touched.contains(element))
  if (isItself) return element.matches(':disabled') ? 'nothing' : 'itself'
  return document.querySelector('[role=dialog]') && !element.closest('[role=dialog]') ? 'a dialog' : 'something else'
}

/** Whether the app shows a tab or the start board. */
export const isAtTop = () => /^#\/(start|index)/.test(location.hash)

/** The text of a layer that covers the screen without a button to tap, or ''. */
export function coveredBy() {
  let layer = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  while (layer && getComputedStyle(layer).position !== 'fixed') layer = layer.parentElement
  if (!layer || layer.clientHeight < innerHeight / 2 || layer.querySelector('[role=dialog] button:enabled')) return ''
  return layer.textContent?.trim() || layer.className
}
