/** The phone's offset from UTC; west of it is negative. */
export const secondsEastOfUtc = () => -60 * new Date().getTimezoneOffset()

/** Whole epoch seconds, as devices and server count them. */
export const timestamp = () => Math.floor(Date.now() / 1000)
