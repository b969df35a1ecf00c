/** All elements with a click listener. */
const clickable = new Set<Element>()

/** A page can't list the listeners of an element, so they are recorded when they are added. */
export function recordClickable({ prototype }: typeof Element) {
  const { addEventListener } = prototype
  prototype.addEventListener = function (type: string, ...listener: [EventListener]) {
    if (type === 'click') clickable.add(this)
    addEventListener.call(this, type, ...listener)
  }
}

const CONTROLS = 'button, a, input, label, select, textarea, [role=button]'

/** Charts are left out: the values that a tap shows are also in the text beside them. */
const CHART = '.report-chart'

/** Elements that react to a tap, but that screen readers and keyboards can't use. */
export const rolelessControls = () =>
  [...clickable].filter(
    (element) =>
      element.isConnected &&
      element.checkVisibility() &&
      !element.closest(`${CONTROLS}, ${CHART}`) &&
      !element.querySelector(CONTROLS),
  )
