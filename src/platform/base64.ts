/** UTF-8 text as Base64. `btoa` alone fails on characters beyond Latin-1. */
export function toBase64(text: string): string {
  let bytes = ''
  for (const byte of new TextEncoder().encode(text)) bytes += String.fromCharCode(byte)
  return btoa(bytes)
}
