declare global {
  interface Window {
    /** Some phone apps put it on the page, to keep track of new firmware. */
    pushNewVersionInfo?(kind: number, isWaiting: false): void
  }
}

/** Tells the phone app that the user is being offered new firmware for this kind of device. */
export const reportFirmwareOffer = (kind: number) => window.pushNewVersionInfo?.(kind, false)
