declare global {
  interface Window {
    /** Put on the page by phone apps that count new firmware, too. */
    pushNewVersionInfo?(kind: number, isWaiting: false): void
  }
}

/** The user reads of a new firmware for this kind of device. */
export const noteFirmwareTold = (kind: number) => window.pushNewVersionInfo?.(kind, false)
