import { onBeforeRouteLeave } from 'vue-router'
import { isSame } from '../platform/same'
import { ask } from '../ui/alerts/ask'
import { useLoadingLayer } from '../ui/components/loading'
import { goBack } from '../ui/navigation'

const unsaved = { content: 'content_modify_save', confirm: 'save', cancel: 'no_save', closeOnClickModal: true } as const

interface EditedPage {
  /** The values that the page edits. `undefined` until they have loaded. */
  formData: () => unknown
  /** Resolves with whether it worked. It also tells the user why not. */
  save: () => Promise<boolean>
  /** The saved values, if the page opens with changes that aren't saved yet. */
  before?: unknown
  /** Pages that belong to the same edit. The user can open them without the question. */
  subpages?: (string | undefined)[]
}

/** Asks whether to save changes when the user leaves a page. */
export function usePageSnapshot({ formData, save, before = formData(), subpages = [] }: EditedPage) {
  /** A copy, since the form goes on changing. */
  const copy = (value: unknown) => value && JSON.parse(JSON.stringify(value))
  let saved = copy(before)
  let asking = false
  let busy = false
  const covered = useLoadingLayer()

  /** Marks the current values as saved. */
  function saveDataSnapshot() {
    saved = copy(formData())
  }

  function leave() {
    saveDataSnapshot()
    goBack()
  }

  /** Saves only once, also after several taps. */
  async function leaveAfter(work: () => Promise<boolean>) {
    if (busy) return
    busy = true
    const done = await covered(work())
    busy = false
    if (done) leave()
  }
  const saveData = () => leaveAfter(save)

  async function askToSave() {
    asking = true
    if ((await ask(unsaved)) === 'confirm') await saveData()
    // Also after a second press of the back key, which closes the question.
    else leave()
    asking = false
  }

  onBeforeRouteLeave((to) => {
    if (subpages.includes(to.path) || isSame(formData(), saved)) return true
    // No question while the changes are being saved.
    if (!asking && !busy) askToSave()
    return false
  })

  return { saveDataSnapshot, saveData, leaveAfter, leave }
}
