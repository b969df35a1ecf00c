import { type Component, computed, h, ref, shallowReactive } from 'vue'
import type { TextKey, TextValues } from '../../i18n'
import { overlay } from '../components/overlay'
import { wait } from '../lifetime'
import { onScreenChange } from '../navigation'
import Alert from './Alert.vue'

/** The content of an alert. Texts are keys of the catalogue. Other texts are shown as they are. */
export interface Question {
  /** Shown above the title. */
  picture?: Component
  title?: TextKey
  /** Two texts are shown as two paragraphs. */
  content?: TextKey | TextKey[]
  /** If it isn't the user's. */
  contentLanguage?: string
  /** Values for title and content. Put names that users have chosen only here, where they are escaped. */
  values?: TextValues
  /** HTML from the server, instead of the content. */
  notes?: string
  textLeft?: boolean
  /** Shown below the text. With `isComplete` it can disable the confirmation. */
  extra?: Component
  isComplete?: () => boolean
  /** Links to the documents that the user accepts. They stay visible while a long text scrolls. */
  links?: Component
  /** A button of its own, above the others. */
  ownButton?: Component
  confirm?: TextKey
  cancel?: TextKey
  /** The cancel button is below the other one, not beside it. */
  stacked?: boolean
  /** The highlighted button. */
  advised?: 'confirm' | 'cancel'
  /** Has an icon in the corner that closes the alert without an answer. */
  closable?: boolean
  /** A tap beside the alert cancels it. */
  closeOnClickModal?: boolean
  /** The back key doesn't close it. */
  mustAnswer?: boolean
  /** Shown before all others, and kept when the screen changes. */
  urgent?: boolean
  /** Whether the reason for the alert has gone. It is looked up while the alert is open, and closes it. */
  isSolved?: () => Promise<boolean>
}

/** `hidden`: closed without an answer. `solved`: its reason has gone. */
export type Answer = 'confirm' | 'cancel' | 'hidden' | 'solved'

export interface Asked {
  question: Question
  settle: (answer: Answer) => void
}

/**
 * The pause before the next alert, in milliseconds. A double tap must not hit its buttons, which are in the same place.
 */
const PAUSE = 300

/** Milliseconds between two looks at whether an alert is still needed. */
const LOOK = 1000

const waiting = shallowReactive<Asked[]>([])
const pausing = ref(false)
const shown = computed(() =>
  pausing.value ? undefined : (waiting.find(({ question }) => question.urgent) ?? waiting[0]),
)

function pause() {
  pausing.value = true
  setTimeout(() => {
    pausing.value = false
  }, PAUSE)
}

function answer(asked: Asked, given: Answer) {
  // Two presses of the back key may come at once.
  if (!waiting.includes(asked)) return
  waiting.splice(waiting.indexOf(asked), 1)
  pause()
  asked.settle(given)
}

async function closeWhenSolved(asked: Asked, isSolved: () => Promise<boolean>) {
  while (waiting.includes(asked)) {
    if (await isSolved()) answer(asked, 'solved')
    else await wait(LOOK)
  }
}

/** Removes the alerts of a screen that closes. Their promises never settle. */
export function closeAlerts() {
  const kept = waiting.filter(({ question }) => question.urgent)
  waiting.splice(0, waiting.length, ...kept)
}
onScreenChange(closeAlerts)

const textOf = ({ title, content, values, notes }: Question) => JSON.stringify([title, content, values, notes])
const isSame = (question: Question) => (asked: Asked) => textOf(asked.question) === textOf(question)

/** Removes an alert that isn't needed any more. Its promise never settles. */
export function withdraw(question: Question) {
  const place = waiting.findIndex(isSame(question))
  if (place >= 0) waiting.splice(place, 1)
}

const attach = overlay(() => h(Alert, { asked: shown.value, onAnswer: answer }))

/**
 * Shows an alert, and resolves with the user's answer. Alerts are shown one after the other. The same alert waits only
 * once, also if its reason has come back several times meanwhile: the latest who asked gets the answer.
 */
export function ask(question: Question): Promise<Answer> {
  attach()
  if (question.urgent && shown.value) pause()
  return new Promise((settle) => {
    const same = waiting.find(isSame(question))
    if (same) {
      same.settle = settle
      return
    }
    const asked = { question, settle }
    waiting.push(asked)
    if (question.isSolved) closeWhenSolved(asked, question.isSolved)
  })
}
