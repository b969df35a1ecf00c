/** The light of a lamp: each channel from 0 to 255, `w` is white. */
export interface LampColour {
  r: number
  g: number
  b: number
  w: number
}
