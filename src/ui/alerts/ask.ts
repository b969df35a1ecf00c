import { type Component, computed, h, ref, shallowReactive } from 'vue'
import type { TextValues } from '../../i18n'
import { overlay } from '../components/overlay'
import { onScreenChange } from '../navigation'
import Alert from './Alert.vue'

/** What stands in an alert. Texts are keys of the catalogue; a text that is no key is shown as it is. */
export interface Question {
  /** Stands above all words. */
  picture?: Component
  title?: string
  /** Two texts stand one above the other. */
  content?: string | string[]
  /** Fill title and content. Names that people gave belong here and nowhere else: here they can't become markup. */
  values?: TextValues
  /** Markup of the server, in place of the content. */
  notes?: string
  textLeft?: boolean
  /** Stands under the text, and may hold back the confirmation. */
  extra?: Component
  isComplete?: () => boolean
  /** Lead to what is agreed to. They stay in view while a long text scrolls. */
  links?: Component
  confirm?: string
  cancel?: string
  /** The button for giving up stands under the other one, not beside it. */
  stacked?: boolean
  /** Which button leaps to the eye. */
  advised?: 'confirm' | 'cancel'
  /** An icon in the corner puts the question off. */
  closable?: boolean
  /** A tap beside the alert cancels it. */
  closeOnClickModal?: boolean
  /** The phone's back key doesn't put it off. */
  mustAnswer?: boolean
  /** Goes before all others, and outlives the screen that asked. */
  urgent?: boolean
}

/** `hidden`: put off, neither accepted nor declined. */
export type Answer = 'confirm' | 'cancel' | 'hidden'

export interface Asked {
  question: Question
  settle: (answer: Answer) => void
}

/** Milliseconds. A second tap on a button must not hit the next alert, which has its buttons in the same place. */
const PAUSE = 300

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

/** A screen that goes takes its questions along, and whoever asked hears nothing. */
onScreenChange(() => {
  const kept = waiting.filter(({ question }) => question.urgent)
  waiting.splice(0, waiting.length, ...kept)
})

/** What was asked for has come by itself. Whoever asked hears nothing. */
export function withdraw(question: Question) {
  const place = waiting.findIndex((asked) => asked.question === question)
  if (place >= 0) waiting.splice(place, 1)
}

const attach = overlay(() => h(Alert, { asked: shown.value, onAnswer: answer }))

/** Puts a question or a notice before the user. One is shown at a time; others wait for their turn. */
export function ask(question: Question): Promise<Answer> {
  attach()
  if (question.urgent && shown.value) pause()
  return new Promise((settle) => {
    waiting.push({ question, settle })
  })
}
