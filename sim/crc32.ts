/** The checksum with which devices check a file. */
export function crc32(bytes: ArrayLike<number>): number {
  let rest = -1
  for (const byte of Array.from(bytes)) {
    rest ^= byte
    for (let bit = 0; bit < 8; bit++) rest = (rest >>> 1) ^ (rest & 1 ? 0xedb88320 : 0)
  }
  return ~rest >>> 0
}
