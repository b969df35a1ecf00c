import { nextTick, type Ref, watch } from 'vue'
import { addLayer, topElement } from '../layers'
import { coverPhone } from '../useCoveredPhone'

const focus = (element?: Element | null) => (element as HTMLElement | null)?.focus?.({ preventScroll: true })
const dialogIn = (layer?: Element) => layer?.querySelector('[role=dialog]')

let names = 0

/** Screen readers announce a dialog by its heading, or by its text. */
function addLabel(dialog?: Element | null) {
  const text = dialog?.querySelector('h2') ?? dialog?.querySelector('p, .markup-text')
  if (!text || dialog?.hasAttribute('aria-label')) return
  text.id ||= `dialog-name-${++names}`
  dialog?.setAttribute('aria-labelledby', text.id)
}

/** The last tapped button. Safari doesn't focus it. */
let tapped: Element | null = null
const noteTap = ({ target }: Event) => {
  tapped = (target as Element).closest?.('button')
}
window.addEventListener('click', noteTap, true)

const focused = () => (document.activeElement === document.body ? undefined : document.activeElement)

/** The focused element when the last dialog opened. */
let origin: Element | null | undefined

/** When a dialog follows another one, the focus goes back to where the first one was opened. */
function findOrigin() {
  const here = focused() ?? tapped
  if (!here?.closest('.popup-leave-active')) origin = here
  return origin
}

/**
 * Gives the focus back to where the user was. That element may be gone: then the title of the page gets it. A new page
 * or dialog has the focus already.
 */
function restoreFocus(closed: Element, to?: Element | null) {
  const isLost = () => !focused() || closed.contains(document.activeElement)
  for (const place of [to, dialogIn(topElement()), document.querySelector('#app h1')]) if (isLost()) focus(place)
}

/** An open dialog has the back key and the focus. What is under it can't be used until it is closed. */
export function useDialog(
  shown: Readonly<Ref<HTMLElement | null>>,
  height: 'sheet' | 'question',
  goBack: () => unknown,
) {
  function open(element: HTMLElement) {
    const from = findOrigin()
    const undo = [addLayer({ height, goBack, element }), coverPhone()]
    addLabel(dialogIn(element))
    focus(dialogIn(element))
    return () => {
      for (const step of undo) step()
      nextTick().then(() => restoreFocus(element, from))
    }
  }
  watch(shown, (element, _, onClose) => element && onClose(open(element)), { flush: 'sync' })
}
