import { phone } from '../platform/bridge/phone'

/** A page, a sheet or a dialog. The topmost layer gets the phone's back key. */
interface Layer {
  /** Sheets are above pages, and questions above both, in any order of opening. */
  height: 'page' | 'sheet' | 'question'
  goBack: () => unknown
  /** The element of a sheet or a question. It is inert while another layer is above it. */
  element?: HTMLElement
}

const HEIGHTS = ['page', 'sheet', 'question']
/** The topmost layer is the last. */
const layers: Layer[] = []
let stopListening = () => {}

const top = () => layers[layers.length - 1]
export const topElement = () => top()?.element

function arrange() {
  layers.sort((a, b) => HEIGHTS.indexOf(a.height) - HEIGHTS.indexOf(b.height))
  document.getElementById('app')?.toggleAttribute('inert', Boolean(topElement()))
  for (const layer of layers) layer.element?.toggleAttribute('inert', layer !== top())
}

/** Adds a layer. Returns a function that removes it. */
export function addLayer(layer: Layer) {
  if (!layers.length) stopListening = phone.on('other/returnKeyClicked', () => top().goBack())
  layers.push(layer)
  arrange()
  return () => {
    layers.splice(layers.indexOf(layer), 1)
    if (!layers.length) stopListening()
    arrange()
  }
}
