const OWN = [1, 2, 3, 4]

/** The first free number for a new alarm or timer. `undefined` if all are taken, or if it is unknown which are. */
export const freeNumber = (taken: number[] | undefined, numbers = OWN) =>
  taken && numbers.find((number) => !taken.includes(number))
