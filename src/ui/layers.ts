import { phone } from '../platform/bridge/phone'

/** What takes the phone's back key while nothing lies above it. */
interface Layer {
  /** Sheets lie over pages, and questions over both, whichever came first. */
  height: 'page' | 'sheet' | 'question'
  goBack: () => unknown
  /** Of what lies over the page. It can't be used while another layer lies above. */
  element?: HTMLElement
}

const HEIGHTS = ['page', 'sheet', 'question']
/** The topmost last. */
const layers: Layer[] = []
let stopListening = () => {}

const top = () => layers[layers.length - 1]
export const topElement = () => top()?.element

function arrange() {
  layers.sort((a, b) => HEIGHTS.indexOf(a.height) - HEIGHTS.indexOf(b.height))
  document.getElementById('app')?.toggleAttribute('inert', Boolean(topElement()))
  for (const layer of layers) layer.element?.toggleAttribute('inert', layer !== top())
}

/** Puts a layer over what is there. Answers the undo. */
export function lay(layer: Layer) {
  if (!layers.length) stopListening = phone.on('other/returnKeyClicked', () => top().goBack())
  layers.push(layer)
  arrange()
  return () => {
    layers.splice(layers.indexOf(layer), 1)
    if (!layers.length) stopListening()
    arrange()
  }
}
