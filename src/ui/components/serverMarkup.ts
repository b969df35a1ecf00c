import DOMPurify from 'dompurify'

const blocks = ['br', 'p', 'div', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'ul', 'ol', 'li']
const inline = ['b', 'strong', 'i', 'em', 'u', 'span', 'a']

/**
 * What is left of a server's text before it is shown as markup: its form, and links to web pages.
 * Comes with a large library: only modules that are loaded when needed may import this one.
 */
export const serverMarkup = (text: string) =>
  DOMPurify.sanitize(text, {
    ALLOWED_TAGS: [...blocks, ...inline],
    ALLOWED_ATTR: ['href'],
    ALLOWED_URI_REGEXP: /^https?:\/\//i,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })
