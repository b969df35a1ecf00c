import { phone } from '../platform/bridge/phone'

/** A page, or something open over it. Only the topmost layer hears the phone's back key. */
interface Layer {
  /** Sheets are above pages, and questions above both, whichever opened first. */
  height: 'page' | 'sheet' | 'question'
  goBack: () => unknown
  /** Of a sheet or a question. It can't be used while another layer is above it. */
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

/** Adds a layer. Returns its removal. */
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
