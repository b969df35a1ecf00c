const titles = { day: 'report_daily', week: 'report_weekly', month: 'report_monthly' } as const

export type ReportType = keyof typeof titles
export const reportTypes = Object.keys(titles) as ReportType[]

/** The key of its title. */
export const titleOf = (type: ReportType) => titles[type]

/** The report with which the page opens. */
export const readType = (given: unknown): ReportType => reportTypes.find((type) => type === given) ?? 'day'
