import { h, shallowRef } from 'vue'
import { t } from '../../i18n'
import { wait } from '../lifetime'
import MessageBox from './MessageBox.vue'
import { attachOverlay } from './overlay'

/** Texts as the user reads them. */
export interface MessageBoxOptions {
  /** An empty text leaves the title out. */
  title?: string
  message: string
  confirmButtonText?: string
  showCancelButton?: boolean
  cancelButtonText?: string
  /** The buttons stand one above the other. */
  twoRowsButton?: boolean
  /** A tap beside the box closes it. */
  closeOnClickModal?: boolean
}

/** `close`: left without a decision. */
export type MessageBoxAnswer = 'confirm' | 'cancel' | 'close'

interface Request {
  options: Required<MessageBoxOptions>
  settle: (answer: MessageBoxAnswer) => void
}

/** A second tap on a button must not hit the next box, which has its buttons in the same place. */
const PAUSE = 300

const shown = shallowRef<Request>()
let waiting: Request[] = []
let closing = false
let attached = false

const defaults = () => ({
  title: t('tips'),
  confirmButtonText: t('ok'),
  showCancelButton: false,
  cancelButtonText: t('give_up'),
  twoRowsButton: false,
  closeOnClickModal: true,
})

async function answer(given: MessageBoxAnswer) {
  const asked = shown.value
  shown.value = undefined
  asked?.settle(given)
  closing = true
  await wait(PAUSE)
  closing = false
  showNext()
}

function showNext() {
  if (!closing) shown.value ??= waiting.shift()
}

function attach() {
  if (!attached) attachOverlay(() => h(MessageBox, { options: shown.value?.options, onAnswer: answer }))
  attached = true
}

/** Short questions and notices that concern no device. One box at a time; others wait for their turn. */
export const messageBox = {
  confirm(options: MessageBoxOptions): Promise<MessageBoxAnswer> {
    attach()
    return new Promise((settle) => {
      waiting.push({ options: { ...defaults(), ...options }, settle })
      showNext()
    })
  },

  /** For a screen that goes: its questions go too, and whoever asked hears nothing. */
  close() {
    waiting = []
    shown.value = undefined
  },
}
