/** The address of a web page that may be framed: any other one could run in this page's name. */
export function webAddress(text: string) {
  try {
    const { protocol, href } = new URL(decodeURIComponent(text))
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return undefined
  }
}
