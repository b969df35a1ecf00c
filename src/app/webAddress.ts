/** Returns only http(s) addresses. Others, such as `javascript:`, could run code in this page. */
export function webAddress(text: string) {
  try {
    const { protocol, href } = new URL(decodeURIComponent(text))
    return /^https?:$/.test(protocol) ? href : undefined
  } catch {
    return undefined
  }
}
