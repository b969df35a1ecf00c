import { shallowRef } from 'vue'
import { t } from '../i18n'
import { getIntro } from '../platform/server/reports'
import { useLatest } from '../ui/lifetime'

interface Section {
  heading?: string
  text?: string
  markup?: string
}

/** The content of an explanation. */
export interface Help {
  title: string
  lead?: string
  sections: Section[]
  /** Adds a curve that shows how the accuracy grows with each night. */
  curve?: boolean
}

/** Explanations in the app's own texts. All others come from the server. */
const own: Record<string, (() => Help) | undefined> = {
  heart_rate_variability: () => ({
    title: t('heart_rate_variability'),
    sections: [
      { markup: t('variability_explanation') },
      { heading: t('hrv_factor_title'), markup: t('hrv_factor_content') },
      { heading: t('references'), markup: t('hrv_reference') },
    ],
  }),
  state_stress: () => ({
    title: t('state_stress'),
    sections: [
      { markup: t('state_stress_title') },
      // In some languages the text begins with its heading. Don't show it twice.
      {
        heading: t('state_stress_reason'),
        markup: t('state_stress_content').replace(`${t('state_stress_reason')}<br>`, ''),
      },
    ],
    curve: true,
  }),
  insufficient_data: () => ({
    title: t('insufficient_data'),
    sections: [{ markup: t('insufficient_content') }],
    curve: true,
  }),
}

async function fromServer(name: string, title?: string): Promise<Help | undefined> {
  const found = await getIntro(name)
  if (!found?.description) return
  return { title: title ?? found.title, sections: [{ markup: found.description.replace(/\\n/g, '<br>') }] }
}

/** The window with explanations, one at a time. */
export function useHelp() {
  const latest = useLatest()
  const help = shallowRef<Help>()
  const show = (found: Help | undefined) => {
    if (found) help.value = found
  }
  return {
    help,
    show,
    /** Opens an explanation by its name, if there is one. */
    explain: (name: string, title?: string) =>
      latest(Promise.resolve(own[name]?.() ?? fromServer(name, title))).then(show),
    /** Also cancels an explanation that is still loading. */
    close() {
      latest(Promise.resolve())
      help.value = undefined
    },
  }
}
