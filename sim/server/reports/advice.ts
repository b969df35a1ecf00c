/*
 * Turns the result of an analysis into text for the reader: one comment on the score, and one
 * piece of advice for each mark that was deducted. The factor name in a mark selects the texts,
 * which are fixed for each language, while the deducted points and the measured value come from
 * the mark itself.
 */
import type { Analysis } from './analysis'
import { grade } from './grade'
import type { Factor } from './score'

/**
 * The texts are read by position, and all six are strings. Two of them in the wrong order would
 * still compile and appear under the wrong heading.
 */
type Advice = [title: string, listTitle: string, deducted: string, factor: string, risk: string, advice: string]

/**
 * The Record type demands an entry for every factor, so a new factor does not compile until both
 * languages have its texts.
 */
const english: Record<Factor, Advice> = {
  duration: [
    'Sleep duration',
    'Duration',
    'Under 8 hours',
    'Late bedtime',
    'Tiredness by day.\nLess attention.',
    'Go to bed earlier.\nLeave the phone in another room.',
  ],
  fallingAsleep: [
    'Falling asleep',
    'Falling asleep',
    'More than 30 minutes',
    'Coffee, bright light, worries',
    'You lie awake although you are tired.',
    'No coffee after lunch.\nTry soft music.',
  ],
  depth: [
    'Deep sleep',
    'Deep sleep',
    'Under 20 %',
    'Alcohol, heavy meals, a warm room',
    'Your body rests less.',
    'Move by day.\nKeep the bedroom at 18 °C.',
  ],
  wakings: [
    'Interrupted sleep',
    'Wakings',
    'More than 1 a night',
    'Noise, drinks in the evening',
    'Each waking costs deep sleep.',
    'Drink less before bedtime.\nTry earplugs.',
  ],
  breathing: [
    'Breathing pauses',
    'Breathing',
    'More than 5 an hour',
    'Sleeping on your back, overweight',
    'Your blood gets less oxygen.',
    'Sleep on your side.\nSee a doctor if it stays like this.',
  ],
}

const chinese: Record<Factor, Advice> = {
  duration: [
    '睡眠时长',
    '时长',
    '不足 8 小时',
    '入睡过晚',
    '白天疲倦。\n注意力下降。',
    '早点上床。\n不要把手机带进卧室。',
  ],
  fallingAsleep: [
    '入睡时间',
    '入睡',
    '超过 30 分钟',
    '咖啡、强光、焦虑',
    '虽然疲倦却难以入睡。',
    '午后不喝咖啡。\n试试轻音乐。',
  ],
  depth: ['深睡', '深睡', '低于 20 %', '饮酒、过饱、室温过高', '身体恢复不足。', '白天多运动。\n卧室保持 18 °C。'],
  wakings: [
    '睡眠中断',
    '清醒',
    '每晚超过 1 次',
    '噪音、睡前饮水',
    '每次清醒都会减少深睡。',
    '睡前少喝水。\n试试耳塞。',
  ],
  breathing: ['呼吸暂停', '呼吸', '每小时超过 5 次', '仰卧、超重', '血氧下降。', '侧卧。\n如持续请就医。'],
}

/** By score. Score 0: the night was too short, or nothing was measured. */
const comments = {
  0: ['Too little was measured for a score.', '监测数据不足，无法评分。'],
  1: ['A restless night. Be kind to yourself today.', '睡得不安稳，今天请多休息。'],
  60: ['A fair night with room for more.', '睡眠一般，还有提升空间。'],
  75: ['A calm night.', '睡得平稳。'],
  90: ['A wonderful night. Keep it up.', '睡眠极佳，请保持。'],
}

/** A comment on the score, and advice for everything that has lowered it. */
export function thirdAdvice({ scale, marks }: Analysis, language = '') {
  // Every language code that begins with 'zh' gets the same Chinese texts. All others, and a
  // missing one, get English.
  const speaksChinese = language.startsWith('zh')
  const advices = marks.map(([name, deductMark, param]) => {
    const [title, listTitle, deducted, factor, risk, advice] = (speaksChinese ? chinese : english)[name]
    return { title, listTitle, deductMark, param, deducted, factor, risk, advice, literature: '' }
  })
  // Each comment is a pair, English first. With score 0 the marks are dropped, because they say
  // nothing about a night that could not be scored.
  return { comment: grade(scale, comments)[speaksChinese ? 1 : 0], advices: scale ? advices : [] }
}
