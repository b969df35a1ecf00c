import type { ClockMode } from '../platform/time/dateFormat'
import { useRoot } from './root'

/** How the phone shows a time of day. */
export const clockMode = (): ClockMode => (useRoot().timeMode === 1 ? 24 : 12)
