import { nextTick, type Ref, watch } from 'vue'
import { lay, topElement } from '../layers'
import { coverPhone } from '../useCoveredPhone'

const focus = (element?: Element | null) => (element as HTMLElement | null)?.focus?.({ preventScroll: true })
const dialogIn = (layer?: Element) => layer?.querySelector('[role=dialog]')

/** By ear a dialog begins with its heading, or with its text. */
function nameIt(dialog?: Element | null) {
  const text = dialog?.querySelector('h2') ?? dialog?.querySelector('p, .markup-text')
  if (!dialog?.hasAttribute('aria-label') && text?.textContent)
    dialog?.setAttribute('aria-label', text.textContent.trim())
}

/** Safari gives no focus to a button that is tapped. */
let tapped: Element | null = null
const noteTap = ({ target }: Event) => {
  tapped = (target as Element).closest?.('button')
}
window.addEventListener('click', noteTap, true)

const focused = () => (document.activeElement === document.body ? undefined : document.activeElement)

/**
 * Leads back to where the user was. That may be gone with what they have just confirmed: then the page begins with its
 * title. A new page or dialog has the focus already.
 */
function leadBack(closed: Element, to?: Element | null) {
  const isLost = () => !focused() || closed.contains(document.activeElement)
  for (const place of [to, dialogIn(topElement()), document.querySelector('#app h1')]) if (isLost()) focus(place)
}

/** What is open over the screen has the back key and the focus, and what lies under it can't be used meanwhile. */
export function useDialog(
  shown: Readonly<Ref<HTMLElement | null>>,
  height: 'sheet' | 'question',
  goBack: () => unknown,
) {
  function open(element: HTMLElement) {
    const from = focused() ?? tapped
    const undo = [lay({ height, goBack, element }), coverPhone()]
    nameIt(dialogIn(element))
    focus(dialogIn(element))
    return () => {
      for (const step of undo) step()
      nextTick().then(() => leadBack(element, from))
    }
  }
  watch(shown, (element, _, onClose) => element && onClose(open(element)), { flush: 'sync' })
}
