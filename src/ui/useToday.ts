import { useNow } from './useNow'

/** Until this hour it is still the night of the day before. */
const MORNING = 6

function read() {
  const now = new Date()
  return `${now.toDateString()}, ${now.getHours() < MORNING ? 'night' : 'day'}`
}

/** Changes when the texts "today" and "yesterday" have to be updated. */
export const useToday = () => useNow(read)
