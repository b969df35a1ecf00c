/*
 * Turns the minutes of an uploaded night into the values of a report: sleep curve, rates,
 * breathing pauses, snoring, marks and score. The sleep curve comes first, because the pauses,
 * wakings and deductions are derived from it. The model of the device decides which extra values
 * are filled in and how long a night must be for a score.
 */
import { modelOf } from '../../models'
import type { UploadedNight } from '../../sleepers/night'
import { MOVED, OUT_OF_BED, TURNED_OVER } from '../../sleepers/sleeper'
import { MINUTES_PER_DAY } from '../../units'
import { breathingPauses } from './breathing'
import { grade } from './grade'
import { heartRateVariability } from './heart'
import { average, countRuns, type Minutes, measured, minutesOf, sum } from './minutes'
import { deductions } from './score'
import { snoring } from './snoring'
import { isAwake, sleepCurve, whileAsleep } from './stages'

/**
 * Minutes without a measurement are left out first, as they would distort the average.
 */
const rate = (rates: number[]) => Math.round(average(rates.filter(measured)))

/**
 * Stands in for the heart rate variability of devices without heartbeats, so that the report has
 * these fields for them too.
 */
const noVariability = { hrvRmssd: 0, hrvArray: [], hrvStart: 0, hrvEnd: 0, hrvLevel: '', hrvStress: 255 }

/** The strength of the movements in each minute, 0 to 300. */
const intensity = ({ status, statusValue }: Minutes) =>
  status.map((code, minute) => (code === TURNED_OVER ? 180 + 20 * (statusValue[minute] ?? 0) : code === MOVED ? 90 : 0))

function rates({ heartRate, breathRate, status }: Minutes) {
  const avgHeartRate = rate(heartRate)
  const avgBreathRate = rate(breathRate)
  const turns = status.filter((code) => code === TURNED_OVER).length
  return {
    avgHeartRate,
    avgBreathRate,
    // The limits that the app shows as normal. For the breath rate: those for women.
    heartLevel: grade(avgHeartRate, { 0: 'to_slow', 45: 'normal', 101: 'to_strong', 121: 'excessive' }),
    breathLevel: grade(avgBreathRate, { 0: 'to_slow', 12: 'normal', 23: 'to_strong', 27: 'excessive' }),
    bodyLevel: grade(turns, { 0: 'normal', 40: 'to_strong', 70: 'excessive' }),
  }
}

/** Analyses a night. The same night always gives the same result. */
export function analyse(night: UploadedNight) {
  const { startTime, timezone, source, recordCount } = night.summary
  // An unknown source counts as a device without extra notices that is not clip-on.
  const { notices = [], clipOn } = modelOf(source) ?? {}
  const minutes = minutesOf(night)
  // The local minute of the day at the start. A sum of 169,200 seconds is 2,820 minutes, which
  // leaves 1,380, or 23:00.
  const begin = Math.floor((startTime + timezone) / 60) % MINUTES_PER_DAY
  const curve = sleepCurve(minutes)
  const pauses = breathingPauses(curve, begin)
  // Counts runs, not minutes: five waking minutes in a row are one waking.
  const wakings = countRuns(whileAsleep(curve, curve.sleepCurveArray), isAwake)
  const status = whileAsleep(curve, minutes.status)
  const outOfBedCount = countRuns(status, (code) => code === OUT_OF_BED)
  const marks = deductions({
    asleep: curve.duration,
    asleepTime: curve.asleepTime,
    deep: curve.mdDeepSleepPerc,
    wakings,
    outOfBed: outOfBedCount,
    ahIndex: pauses.ahIndex,
  })
  // Minutes out of bed can't have measurements, so they don't count as missing data. With 400
  // minutes in bed, fewer than 280 known ones set `flaginvalid`.
  const inBed = minutes.status.filter((code) => code !== OUT_OF_BED).length
  const known = minutes.heartRate.filter(
    (rate, minute) => measured(rate) || measured(minutes.breathRate[minute]),
  ).length
  /** 51: almost nothing was measured in the whole night. */
  const errorCode = recordCount >= 180 && known < 60 ? 51 : 0
  // Clip-on monitors need at least three hours for a score.
  const slept = recordCount >= (clipOn ? 180 : 10) && curve.duration > 0 && !errorCode
  // Marks of 10 and 5 give a score of 85. Without enough sleep or data the score is 0, but the
  // marks are still returned.
  return {
    errorCode,
    scale: slept ? 100 - sum(marks.map(([, mark]) => mark)) : 0,
    /** 1: too much data is missing for a reliable result. */
    flaginvalid: known < 0.7 * inBed ? 1 : 0,
    startTime,
    inbedTime: 0,
    ...curve,
    outOfBedCount,
    wakings,
    ...rates(minutes),
    ...pauses,
    ...snoring(notices.includes('snoring') ? minutes.snoring : []),
    ...(notices.includes('heartbeats') ? heartRateVariability(curve, minutes, begin) : noVariability),
    motionIntensityArray: clipOn ? intensity(minutes) : [],
    marks,
  }
}

export type Analysis = ReturnType<typeof analyse>
