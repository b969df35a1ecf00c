import type { Directive, DirectiveBinding } from 'vue'

function show(element: HTMLElement, { value: isWanted, oldValue: wasWanted }: DirectiveBinding<boolean>) {
  element.classList.toggle('arrived', isWanted)
  if (!isWanted || wasWanted) return
  const card = element.closest('details')
  if (card) card.open = true
  element.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
}

/**
 * Brings something into view, wherever it is in the panel: what a click has added, or a key that the app waits for. The
 * value: it is wanted now.
 */
export const vArrive: Directive<HTMLElement, boolean> = { mounted: show, updated: show }
