/** The address of a web page. What else an address can name could run in this page's name. */
export function webAddress(text: string) {
  try {
    const { protocol, href } = new URL(decodeURIComponent(text))
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return undefined
  }
}
