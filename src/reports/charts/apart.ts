import type { ChartDescription, Mark } from './chart'

/**
 * In pixels: the width of a digit in the widest phone font, the height of a line, the distance from a dot to its
 * number.
 */
const DIGIT = 8
const LINE = 14
const DISTANCE = 6
const DOT = 4

interface Box {
  left: number
  right: number
  top: number
  bottom: number
}

const around = (x: number, y: number, width: number, height: number): Box => ({
  left: x - width / 2,
  right: x + width / 2,
  top: y - height / 2,
  bottom: y + height / 2,
})

/** The area in which two boxes overlap. */
function shared(one: Box, other: Box) {
  const width = Math.min(one.right, other.right) - Math.max(one.left, other.left)
  const height = Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top)
  return width > 0 && height > 0 ? width * height : 0
}

/** In pixels: the size of the chart without its scale, and the width of the scale. */
interface Room {
  width: number
  height: number
  scale: number
}

/** Puts each number above or below its dot. If it would cover others there, the side with less overlap is used. */
export function keepApart({ marks = [], labels, values, scale, unit = '' }: ChartDescription, room: Room): Mark[] {
  const { width, height } = room
  const xOf = (place: number) => (width / labels.length) * (place + 0.5)
  const yOf = ({ place, height: value = values[place] ?? 0 }: Mark) =>
    height * (1 - (value - scale.min) / (scale.max - scale.min))
  const taken = marks.map((mark) => around(xOf(mark.place), yOf(mark), 2 * DOT, 2 * DOT))
  taken.push({ left: -room.scale, right: unit.length * DIGIT - room.scale, top: -2 * LINE, bottom: -LINE })

  function put(mark: Mark): Mark {
    const [best] = (['top', 'bottom'] as const)
      .map((side) => {
        const y = yOf(mark) + (side === 'top' ? -1 : 1) * (DISTANCE + LINE / 2)
        const box = around(xOf(mark.place), y, mark.text.length * DIGIT, LINE)
        return { side, box, meets: taken.reduce((sum, other) => sum + shared(box, other), 0) }
      })
      .sort(
        (one, other) => one.meets - other.meets || Number(other.side === mark.side) - Number(one.side === mark.side),
      )
    taken.push(best.box)
    return { ...mark, side: best.side }
  }

  return [...marks].sort((one, other) => one.place - other.place).map((mark) => (mark.text ? put(mark) : mark))
}
