import { bus } from '../platform/events/bus'

const root = document.documentElement

/** The width of the phone when it is held upright. The page's own height won't do: a keyboard makes it smaller. */
function uprightWidth() {
  const { width, height } = window.screen
  // Some web views don't know their screen.
  return Math.min(width, height) || Number.POSITIVE_INFINITY
}

/**
 * The design is 750 px wide, with 100 px in a rem. On pages wider than that, lengths are those of a page of 500 px.
 * When a phone is turned on its side, lengths stay the same.
 */
export function remInPixels() {
  const width = root.clientWidth
  return (100 * Math.min(width > 750 ? 500 : width, uprightWidth())) / 750
}

/** By how much the web view enlarges the rem. With large text, old web views do that, but our lengths must not grow. */
let enlarged = 1

/**
 * The real length of a rem. It has to be measured, since the font size of the page doesn't show it in new web views.
 */
function measuredRem() {
  const ruler = document.createElement('div')
  ruler.style.cssText = 'position: fixed; width: 100rem'
  root.append(ruler)
  const { width } = ruler.getBoundingClientRect()
  ruler.remove()
  return width / 100
}

function setRootFontSize() {
  const target = remInPixels()
  if (!target) return
  const set = () => {
    root.style.fontSize = `${target / enlarged}px`
  }
  set()
  const scale = measuredRem() / (target / enlarged)
  if (Math.abs(scale - enlarged) < 0.001) return
  enlarged = scale
  set()
}

setRootFontSize()
addEventListener('DOMContentLoaded', setRootFontSize)
// Also when the phone is turned.
addEventListener('resize', () => {
  setRootFontSize()
  bus.emit('resize')
})
