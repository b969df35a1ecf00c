/** UTF-8 text as Base64. `btoa` alone fails on characters beyond Latin-1. */
export function toBase64(text: string): string {
  let bytes = ''
  for (const byte of new TextEncoder().encode(text)) bytes += String.fromCharCode(byte)
  return btoa(bytes)
}

/** The text in such Base64. A loop, since the phone may send megabytes. */
export function fromBase64(base64: string): string {
  const letters = atob(base64)
  const bytes = new Uint8Array(letters.length)
  for (let place = 0; place < letters.length; place++) bytes[place] = letters.charCodeAt(place)
  return new TextDecoder().decode(bytes)
}
