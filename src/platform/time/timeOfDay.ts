const two = (value: number) => String(value).padStart(2, '0')

/** "07:05", from minutes since midnight. More than a day is allowed. */
export const clockOf = (minutes: number) => `${two(Math.floor(minutes / 60) % 24)}:${two(minutes % 60)}`

/** The time of day at the bed. `timezone`: its seconds east of UTC. */
export const clockAt = (seconds: number, timezone: number) => clockOf(Math.floor((seconds + timezone) / 60))

const MORNING = 6 * 3600

/** The date of a night at the bed, "2024-03-05". A day lasts until six in the morning. */
export const nightOf = (seconds: number, timezone: number) =>
  new Date(1000 * (seconds + timezone - MORNING)).toISOString().slice(0, 10)
