/** All that answers a tap. */
const touched = new Set<Element>()

/** Elements don't tell who listens to them, so it is noted on the way in. */
export function noteTouched({ prototype }: typeof Element) {
  const { addEventListener } = prototype
  prototype.addEventListener = function (type: string, ...listener: [EventListener]) {
    if (type === 'click') touched.add(this)
    addEventListener.call(this, type, ...listener)
  }
}

const CONTROLS = 'button, a, input, label, select, textarea, [role=button]'

/** What a tap on it tells stands beside it. */
const CHART = '.report-chart'

/** What can be tapped, but is no control for those who hear the screen or use keys, nor holds one. */
export const rolelessControls = () =>
  [...touched].filter(
    (element) =>
      element.isConnected &&
      element.checkVisibility() &&
      !element.closest(`${CONTROLS}, ${CHART}`) &&
      !element.querySelector(CONTROLS),
  )
