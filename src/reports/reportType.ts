const titles = { day: 'report_daily', week: 'report_weekly', month: 'report_monthly' } as const

export type ReportType = keyof typeof titles
export const reportTypes = Object.keys(titles) as ReportType[]

/** A key of the catalogue. */
export const titleOf = (type: ReportType) => titles[type]

/** What the page was asked to show first. */
export const readType = (given: unknown): ReportType => reportTypes.find((type) => type === given) ?? 'day'
