/** The start time of the simulated world in all tests, so that none depends on the real date. No one is in bed yet. */
export const evening = '2025-11-12T20:30'
