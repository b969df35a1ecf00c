import { fixedKeys } from './fixed.js'
import { otherMarks } from './otherMarks.js'

/**
 * The placeholders and tags of a text, each with its number.
 * @param {string} text
 */
function marksOf(text) {
  const marks = text.match(/\{\w+\}|\[\[\w+\]\]|<\/?[a-z]\w*(?: class="\w+")?/gi) ?? []
  const counts = new Map()
  for (const mark of marks) counts.set(mark, (counts.get(mark) ?? 0) + 1)
  const written = [...counts].sort().map(([mark, count]) => `${count} ${mark}${mark.startsWith('<') ? '>' : ''}`)
  return written.join(', ')
}

/**
 * The placeholders and tags that a text must have: those of the English one, except for the cases in `otherMarks.js`.
 * @param {string} language
 * @param {string} key
 * @param {string} english
 */
function marksFor(language, key, english) {
  const exceptions = Object.entries(otherMarks[key] ?? {})
  const [marks] = exceptions.find(([, languages]) => languages.split(' ').includes(language)) ?? [marksOf(english)]
  return marks
}

/**
 * The faults in the texts of a language, by key.
 * @param {string} language The code of its catalogue.
 * @param {Record<string, string>} texts
 * @param {Record<string, string>} english
 * @param {Record<string, string>} before The texts that the catalogue has already.
 */
export function findFaults(language, texts, english, before = {}) {
  const fixed = fixedKeys(language)
  /** @type {Record<string, string>} */
  const faults = {}
  for (const [key, text] of Object.entries(texts)) {
    if (!(key in english)) faults[key] = 'there is no such text'
    else if (!text) faults[key] = 'is empty'
    else if (fixed.includes(key) && text !== (before[key] ?? text)) faults[key] = `must stay “${before[key]}”`
    else {
      const marks = marksOf(text)
      const wanted = marksFor(language, key, english[key])
      if (marks !== wanted) faults[key] = `has ${marks || 'nothing'}, not ${wanted || 'nothing'}`
    }
  }
  return faults
}
