/** The word of the highest step that the value reaches. Below all steps it is the first one. */
export function grade<Word>(value: number, steps: Record<number, Word>): Word {
  const reached = Object.entries(steps).filter(([step], place) => place === 0 || value >= Number(step))
  return reached[reached.length - 1][1]
}
