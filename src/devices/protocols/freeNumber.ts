/** The first free number for a new alarm or timer. `undefined` if all are taken, or if it is unknown which are. */
export const freeNumber = (numbers: number[], taken?: number[]) =>
  taken && numbers.find((number) => !taken.includes(number))
