// Runs in the app's page, and checks what a user sees.
import { noteCanvasTexts } from './canvas'
import { contrast, readPicture } from './contrast'
import { unheardDialogs } from './dialogs'
import { unfitTexts } from './fit'
import { recordClickable, rolelessControls } from './roles'
import type { ShownText } from './shownText'
import { isSeen, seenTexts } from './texts'

export interface Fault {
  rule: string
  what: string
}

const SMALLEST_TEXT = 12
const LOWEST_TARGET = 0.88
/** On a tablet a rem is larger, but a finger isn't. This height in pixels is always enough. */
const FINGER = 44
const LEAST_CONTRAST = 4.5
/** From this height on, letters are readable also with thin strokes. */
const LARGE = { size: 24, contrast: 3 }

const quoted = (text: string) => `“${text.length > 40 ? `${text.slice(0, 40)}…` : text}”`

/** The name of an element for the report. */
const nameOf = (element: Element) =>
  quoted(element.getAttribute('aria-label') || element.textContent?.trim() || `${element.tagName} ${element.className}`)

const smallTexts = (texts: ShownText[]) =>
  texts
    .filter(({ size }) => size < SMALLEST_TEXT - 0.05)
    .map(({ text, size }) => ({ rule: 'text under 12 px', what: `${quoted(text)} ${size.toFixed(1)}` }))

/** A missing text is shown as its key: `device_offline`. */
const missingTexts = (texts: ShownText[]) =>
  texts.filter(({ text }) => /^[a-z]+_\w+$/i.test(text)).map(({ text }) => ({ rule: 'key without a text', what: text }))

/** The hidden buttons of a row that can be swiped. */
const DRAWER = '.van-swipe-cell__right'

function wideElements() {
  const outside = [...document.body.querySelectorAll('*')].filter((element) => {
    // A drawing may be larger than its frame.
    if (element.closest(DRAWER) || (element instanceof SVGElement && element.ownerSVGElement)) return false
    const { left, right } = element.getBoundingClientRect()
    const isOut = left < -1 || right > innerWidth + 1
    return isOut && element.checkVisibility({ opacityProperty: true })
  })
  return outside.map((element) => ({ rule: 'wider than the screen', what: nameOf(element) }))
}

function unfit() {
  const { cut, overlapping } = unfitTexts()
  return [
    ...cut.map((text) => ({ rule: 'cut off', what: quoted(text) })),
    ...overlapping.map(({ text, other }) => ({
      rule: 'over each other',
      what: `${quoted(text)} and ${quoted(other)}`,
    })),
  ]
}

const TARGETS = 'button, a, input, [role=button]'

/** The height of the area that reacts to a tap. That includes a checkbox's label and a button's invisible parts. */
function heightOf(element: Element) {
  const label = element.closest('label') ?? element
  const parts = ['::before', '::after'].map((part) => getComputedStyle(element, part))
  const laidOver = parts.filter(({ position }) => position === 'absolute')
  const heights = laidOver.map(({ height }) => Number.parseFloat(height) || 0)
  return Math.max(label.getBoundingClientRect().height, ...heights)
}

function lowTargets() {
  const rem = Number.parseFloat(getComputedStyle(document.documentElement).fontSize)
  const lowest = Math.min(LOWEST_TARGET, FINGER / rem)
  return [...document.querySelectorAll(TARGETS)]
    .filter((element) => isSeen(element, element.getBoundingClientRect()))
    .map((element) => ({ element, height: heightOf(element) / rem }))
    .filter(({ height }) => height < lowest - 0.01)
    .map(({ element, height }) => ({
      rule: 'touch target under 0.88 rem',
      what: `${nameOf(element)} ${height.toFixed(2)}`,
    }))
}

/** The first part of an element's HTML, to find an element without a name. */
const markOf = ({ outerHTML }: Element) => outerHTML.replace(/ data-v-\w+=""|<!--.*?-->/g, '').slice(0, 80)

const roleless = () => rolelessControls().map((element) => ({ rule: 'control without a role', what: markOf(element) }))

const unheard = () =>
  unheardDialogs().map((element) => ({ rule: 'dialog without a name or the focus', what: markOf(element) }))

const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds))

const isPassing = (animation: Animation) => animation.effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY

const style = document.createElement('style')
let texts: ShownText[] = []

const examiner = {
  markOf,
  /** Waits until all animations that end have ended. */
  async settle() {
    do await pause(100)
    while (document.getAnimations().some(isPassing))
  },
  /** The height of what can be seen only by scrolling, in layout pixels. */
  hiddenHeight() {
    const scrollers = [...document.querySelectorAll('*')].filter(
      (element) =>
        /auto|scroll/.test(getComputedStyle(element).overflowY) && isSeen(element, element.getBoundingClientRect()),
    )
    return Math.max(0, ...scrollers.map(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight))
  },
  measure(): Fault[] {
    // `elementsFromPoint` ignores elements without pointer events.
    style.textContent = '* { pointer-events: auto !important }'
    document.head.append(style)
    texts = seenTexts()
    return [
      ...missingTexts(texts),
      ...smallTexts(texts),
      ...wideElements(),
      ...unfit(),
      ...lowTargets(),
      ...roleless(),
      ...unheard(),
    ]
  },
  hideTexts() {
    style.textContent += '* { -webkit-text-fill-color: transparent !important } text { fill: transparent !important }'
  },
  /** Finds texts with too little contrast. `png`: a picture of the page without its texts. */
  async compare(png: string): Promise<Fault[]> {
    style.textContent = ''
    const picture = await readPicture(png)
    return texts
      .filter(({ element }) => !element.closest(':disabled'))
      .map((text) => ({ ...text, ratio: contrast(text, picture) }))
      .filter(({ size, ratio }) => ratio < (size < LARGE.size ? LEAST_CONTRAST : LARGE.contrast))
      .map(({ text, ratio }) => ({ rule: 'contrast under 4.5 to 1', what: `${quoted(text)} ${ratio.toFixed(2)}` }))
  },
  /** Removes the examiner's styles. */
  forget() {
    style.remove()
    texts = []
  },
}

declare global {
  interface Window {
    examiner: typeof examiner
  }
}

recordClickable(Element)
noteCanvasTexts(CanvasRenderingContext2D)
window.examiner = examiner
