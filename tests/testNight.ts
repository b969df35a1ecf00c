import {
  type DailyReport,
  dailyReport,
  type ReportAnalysis,
  type ReportDetail,
  type ReportSummary,
} from '../src/platform/server/reportRecords'

interface Parts {
  summary?: Partial<ReportSummary>
  analysis?: Partial<ReportAnalysis>
  detail?: Partial<ReportDetail>
  /** The gender of the sleeper. */
  userExt?: object
  userInfo?: object
}

/** 1 May 2025, 22:40 in Shanghai. */
export const START = 1_746_110_400

/** For tests: a full night of which only what matters is told. */
export function testNight({ summary, analysis, detail, ...more }: Parts = {}): DailyReport {
  return dailyReport({
    ...more,
    history: {
      dataDate: '2025-05-01',
      minStarttime: START,
      maxStarttime: START,
      summary: { source: 38, timezone: 8 * 3600, startTime: START, recordCount: 240, ...summary },
      analysis: { scale: 82, startTime: START, ...analysis },
      detail,
    },
  }) as DailyReport
}
