import { month } from './month'
import { week } from './week'

export const kinds = { week, month }
