/**
 * Computes SHA-256 in plain arithmetic: the input is padded to blocks of 64 bytes, and each block
 * is stretched to 64 words and mixed into eight words of state. Words are signed 32-bit integers
 * until the output, and `| 0` cuts sums back to that size.
 */
const rotate = (word: number, bits: number) => (word >>> bits) | (word << (32 - bits))
/**
 * The 64th prime is 311, so a shorter range would leave `ROUNDS` incomplete.
 */
const primes = Array.from({ length: 312 }, (_, k) => k).filter(
  (n) => n > 1 && !Array.from({ length: n }, (_, d) => d).some((d) => d > 1 && n % d === 0),
)
const fraction = (root: number) => ((root - Math.floor(root)) * 2 ** 32) | 0
const START = primes.slice(0, 8).map((prime) => fraction(prime ** (1 / 2)))
const ROUNDS = primes.slice(0, 64).map((prime) => fraction(Math.cbrt(prime)))

function padded(bytes: Uint8Array): DataView {
  // Leaves room for the 0x80 byte and eight bytes of length: 55 bytes fit into one block, 56 need
  // two.
  const view = new DataView(new ArrayBuffer((((bytes.length + 8) >> 6) << 6) + 64))
  new Uint8Array(view.buffer).set(bytes)
  view.setUint8(bytes.length, 0x80)
  view.setUint32(view.byteLength - 4, bytes.length * 8)
  return view
}

function schedule(block: DataView, offset: number): number[] {
  const words = Array.from({ length: 16 }, (_, k) => block.getInt32(offset + 4 * k))
  for (let k = 16; k < 64; k++) {
    const [far, near] = [words[k - 15], words[k - 2]]
    const mixFar = rotate(far, 7) ^ rotate(far, 18) ^ (far >>> 3)
    const mixNear = rotate(near, 17) ^ rotate(near, 19) ^ (near >>> 10)
    words[k] = (words[k - 16] + mixFar + words[k - 7] + mixNear) | 0
  }
  return words
}

/** The browser's own digest is asynchronous. The simulated phone and server need the result at once. */
export function sha256(text: string | Uint8Array): string {
  const view = padded(typeof text === 'string' ? new TextEncoder().encode(text) : text)
  let hash = START
  for (let offset = 0; offset < view.byteLength; offset += 64) {
    const words = schedule(view, offset)
    let [a, b, c, d, e, f, g, h] = hash
    for (let k = 0; k < 64; k++) {
      const one = h + (rotate(e, 6) ^ rotate(e, 11) ^ rotate(e, 25)) + ((e & f) ^ (~e & g)) + ROUNDS[k] + words[k]
      const two = (rotate(a, 2) ^ rotate(a, 13) ^ rotate(a, 22)) + ((a & b) ^ (a & c) ^ (b & c))
      ;[a, b, c, d, e, f, g, h] = [(one + two) | 0, a, b, c, (d + one) | 0, e, f, g]
    }
    const turned = [a, b, c, d, e, f, g, h]
    // `map` makes a new array, so `START` stays intact for the next call.
    hash = hash.map((word, k) => (word + turned[k]) | 0)
  }
  // `>>> 0` prevents minus signs, and the padding keeps leading zeros.
  return hash.map((word) => (word >>> 0).toString(16).padStart(8, '0')).join('')
}
