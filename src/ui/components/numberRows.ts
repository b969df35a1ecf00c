/** The rows of a wheel with numbers, with at least two digits. */
export const numberRows = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, place) => {
    const value = first + place
    return { text: String(value).padStart(2, '0'), value }
  })
