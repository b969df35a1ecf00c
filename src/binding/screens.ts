export { default as AutoSearch } from './AutoSearch.vue'
export { default as PinorMonitorGuide } from './PinorMonitorGuide.vue'
