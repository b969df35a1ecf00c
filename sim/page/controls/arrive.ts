import type { Directive } from 'vue'

/** Shows a person what their click has added, wherever it is in the panel. The value: it wasn't there from the start. */
export const vArrive: Directive<HTMLElement, boolean> = {
  mounted(element, { value: isNew }) {
    if (!isNew) return
    element.classList.add('arrived')
    element.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
  },
}
