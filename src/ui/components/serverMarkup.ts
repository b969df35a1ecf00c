import DOMPurify from 'dompurify'

const blocks = ['br', 'p', 'div', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'ul', 'ol', 'li']
const inline = ['b', 'strong', 'i', 'em', 'u', 'span', 'a']

/**
 * Cleans an HTML text from the server: only formatting and links to web pages are kept. It needs a large library, so
 * only modules that are loaded on demand may import it.
 */
export const serverMarkup = (text: string) =>
  DOMPurify.sanitize(text, {
    ALLOWED_TAGS: [...blocks, ...inline],
    ALLOWED_ATTR: ['href'],
    ALLOWED_URI_REGEXP: /^https?:\/\//i,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })
