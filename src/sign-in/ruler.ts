/** The size of the numbers, in pixels. */
export const LETTERS = 14

/** Pixels between two neighbouring values. */
export const STEP = 45

export interface Scale {
  min: number
  max: number
}

/** The position of the lowest value when this value is in the middle. Usually it is left of the screen. */
export const offsetOf = (value: number, { min }: Scale, width: number) => width / 2 - (value - min) * STEP

/** The value nearest to the middle. */
export function valueAt(offset: number, { min, max }: Scale, width: number) {
  const nearest = Math.round((width / 2 - offset) / STEP) + min
  return Math.min(max, Math.max(min, nearest))
}

const LABEL_LINE = 35
const TICK = 15
const MIDDLE_TICK = 20

const white = (alpha: number) => `rgba(255, 255, 255, ${alpha})`

function drawLabels(pen: CanvasRenderingContext2D, { min, max }: Scale, offset: number, width: number) {
  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  for (let value = min; value <= max; value++) {
    const place = offset + (value - min) * STEP
    if (place < -STEP || place > width + STEP) continue
    const isChosen = Math.abs(place - width / 2) <= STEP / 2
    pen.fillStyle = white(isChosen ? 1 : 0.8)
    pen.font = `${isChosen ? 24 : LETTERS}px Arial, sans-serif`
    pen.fillText(String(value), place, LABEL_LINE)
  }
}

/** A line along an edge, which fades out at both ends. */
function drawEdge(pen: CanvasRenderingContext2D, height: number, width: number) {
  const fade = pen.createLinearGradient(0, 0, width, 0)
  fade.addColorStop(0, white(0))
  fade.addColorStop(0.5, white(0.4))
  fade.addColorStop(1, white(0))
  pen.fillStyle = fade
  pen.fillRect(0, height, width, 1)
}

/** The marks don't move. Only the numbers below them do. */
function drawMarks(pen: CanvasRenderingContext2D, width: number) {
  for (let place = (width / 2) % STEP; place < width; place += STEP) {
    const isMiddle = Math.abs(place - width / 2) < 1
    pen.fillStyle = white(isMiddle ? 0.4 : 0.3)
    pen.fillRect(place - 0.5, 0, 1, isMiddle ? MIDDLE_TICK : TICK)
  }
}

export function drawRuler(pen: CanvasRenderingContext2D, scale: Scale, offset: number, width: number, height: number) {
  pen.clearRect(0, 0, width, height)
  drawLabels(pen, scale, offset, width)
  drawEdge(pen, 0, width)
  drawEdge(pen, height - 1, width)
  drawMarks(pen, width)
}
