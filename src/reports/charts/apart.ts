import type { ChartDescription, Mark } from './chart'

/** Pixels. A digit in the widest of the phones' letters, a line of them, and the way from a dot's middle to its number. */
const DIGIT = 8
const LINE = 14
const AWAY = 6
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

/** The area that two boxes share. */
function shared(one: Box, other: Box) {
  const width = Math.min(one.right, other.right) - Math.max(one.left, other.left)
  const height = Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top)
  return width > 0 && height > 0 ? width * height : 0
}

/** Pixels: what lies between the scale and the right edge, and what the scale takes beside that. */
interface Room {
  width: number
  height: number
  scale: number
}

/** Puts each number of a week above or below its dot, as it was wished or where it meets the least of all others. */
export function keepApart({ marks = [], labels, scale, unit = '' }: ChartDescription, room: Room): Mark[] {
  const { width, height } = room
  const xOf = (place: number) => (width / labels.length) * (place + 0.5)
  const yOf = (value = 0) => height * (1 - (value - scale.min) / (scale.max - scale.min))
  const taken = marks.map((mark) => around(xOf(mark.place), yOf(mark.height), 2 * DOT, 2 * DOT))
  taken.push({ left: -room.scale, right: unit.length * DIGIT - room.scale, top: -2 * LINE, bottom: -LINE })

  function put(mark: Mark): Mark {
    const [best] = (['top', 'bottom'] as const)
      .map((side) => {
        const y = yOf(mark.height) + (side === 'top' ? -1 : 1) * (AWAY + LINE / 2)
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
