/** When the simulated world of a test begins, wherever and whenever it runs. Nobody is in bed yet. */
export const evening = '2025-11-12T20:30'
