import { bus } from '../platform/events/bus'

/** Screens are drawn 750 px wide, with 100 px to a rem. A page wider than that is drawn like one of 500 px. */
const targetSize = (width: number) => (100 * (width > 750 ? 500 : width)) / 750

const root = document.documentElement
/** Phones may enlarge every font size that a page sets; our lengths must not grow with it. */
let fontScale = 1

const read = () => Number.parseFloat(getComputedStyle(root).fontSize)

function setRootFontSize() {
  const target = targetSize(root.clientWidth)
  if (!target) return
  root.style.fontSize = `${target / fontScale}px`
  const enlarged = read() / (target / fontScale)
  if (Math.abs(enlarged - fontScale) < 0.001) return
  fontScale = enlarged
  root.style.fontSize = `${target / fontScale}px`
}

setRootFontSize()
addEventListener('DOMContentLoaded', setRootFontSize)
// A turned phone has another size too.
addEventListener('resize', () => {
  setRootFontSize()
  bus.emit('resize')
})
