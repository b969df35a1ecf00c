import { bus } from '../platform/events/bus'

const root = document.documentElement

/** Screens are drawn 750 px wide, with 100 px to a rem. A page wider than that is drawn like one of 500 px. */
export function remInPixels() {
  const width = root.clientWidth
  return (100 * (width > 750 ? 500 : width)) / 750
}

/** For people who set large letters, old web views enlarge the rem too. Our lengths must not grow with it. */
let enlarged = 1

/** New web views enlarge only the letters, also those of the page itself: their size tells nothing of the rem. */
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
// A turned phone has another size too.
addEventListener('resize', () => {
  setRootFontSize()
  bus.emit('resize')
})
