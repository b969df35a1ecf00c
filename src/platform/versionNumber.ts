/** Versions of firmware are decimal numbers: 1.9 is newer than 1.10. A missing one is neither older nor newer. */
export const versionNumber = (version = '') => Number.parseFloat(version)

/** As devices read and report it: 110 is version 1.10. */
export const versionInHundredths = (version?: string) => Math.round(100 * versionNumber(version))
