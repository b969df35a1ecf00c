/** The phone's offset from UTC at a time in milliseconds, by default now; west of it is negative. */
export const secondsEastOfUtc = (time = Date.now()) => -60 * new Date(time).getTimezoneOffset()

/** Whole epoch seconds, as devices and server count them. */
export const timestamp = () => Math.floor(Date.now() / 1000)

/**
 * Whether this time is less than `span` ago, both in milliseconds. A time that lies further ahead is left from before
 * the phone's clock was set back. It says nothing, so it doesn't count.
 */
export const isWithin = (span: number, time: number) => Math.abs(Date.now() - time) < span
