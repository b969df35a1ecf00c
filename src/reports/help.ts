import { shallowRef } from 'vue'
import { t } from '../i18n'
import { getIntro } from '../platform/server/reports'
import { useLatest } from '../ui/lifetime'

interface Section {
  heading?: string
  text?: string
  markup?: string
}

/** What a window says about a matter. */
export interface Help {
  title: string
  lead?: string
  sections: Section[]
  /** Shows how the figures get better from night to night. */
  curve?: boolean
}

/** Explained by the app itself, in all its languages. The server has other names for what it explains. */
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
      // The text may begin with its heading.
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

/** The window of a report that explains one matter at a time. */
export function useHelp() {
  const latest = useLatest()
  const help = shallowRef<Help>()
  const show = (found: Help | undefined) => {
    if (found) help.value = found
  }
  return {
    help,
    show,
    /** A matter by its name. Where nothing explains it, nothing opens. */
    explain: (name: string, title?: string) => latest(Promise.resolve(own[name]?.() ?? fromServer(name, title)), show),
    /** Also what is still on its way. */
    close: () => latest(Promise.resolve(undefined), (nothing) => (help.value = nothing)),
  }
}
