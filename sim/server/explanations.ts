/**
 * The explanations in a report: title and text, in English and in Chinese. The server sends a line break as the two
 * characters "\n".
 */
const explanations: Record<string, [string, string, string, string]> = {
  noreport: [
    'Why is there no report?',
    'A report needs at least three hours in bed.\\nMake sure that the monitor has power and lies under your chest.',
    '为什么没有报告？',
    '生成报告至少需要卧床三小时。\\n请确认设备已通电，并放置在胸部下方。',
  ],
  pinor_data_error: [
    'Unusual data',
    'The monitor has moved or was covered.\\nClip it to the corner of your pillow again.',
    '数据异常',
    '监测仪移位或被遮挡。\\n请重新夹在枕头一角。',
  ],
  sleep_cycle: [
    'Sleep cycle',
    'A night has four to six cycles of about 90 minutes. Each leads from <b>light</b> to <b>deep</b> sleep and back.\\nShort moments awake are normal.',
    '睡眠周期',
    '一夜通常有四到六个周期，每个约 90 分钟，由<b>浅睡</b>到<b>深睡</b>再返回。\\n短暂清醒属于正常现象。',
  ],
  ahi: [
    'Breathing events',
    'The index counts how often an hour your breath stops or gets shallow.\\nUnder 5 is normal. See a doctor when it is often above 15.',
    '呼吸事件',
    '该指数表示每小时呼吸暂停或变浅的次数。\\n低于 5 为正常，经常高于 15 时请就医。',
  ],
  snore_analysis: [
    'Snoring',
    'The loudness of your snoring through the night.\\nSleeping on your side and less alcohol often help.',
    '鼾声分析',
    '整夜鼾声的强度。\\n侧卧和少饮酒通常有所帮助。',
  ],
  hrv: [
    'Heart rate variability',
    'The time between two heartbeats changes a little. More change means that your body rests well.\\nCompare it with your own average, not with others.',
    '心率变异性',
    '两次心跳的间隔会略有变化，变化越大说明身体恢复越好。\\n请与自己的平均值比较。',
  ],
  heartrate_intro: [
    'Heart rate',
    'In sleep most adults have 50 to 70 beats a minute.\\nIt falls while you sleep deeply and rises towards the morning.',
    '心率',
    '成人睡眠时心率一般为每分钟 50 至 70 次。\\n深睡时下降，清晨前回升。',
  ],
  avgbreath_intro: [
    'Breath rate',
    'In sleep most adults breathe 12 to 20 times a minute.',
    '呼吸率',
    '成人睡眠时一般每分钟呼吸 12 至 20 次。',
  ],
  bodymover_intro: [
    'Turning over',
    'Everybody turns over some 10 to 30 times a night.\\nMuch more can mean that the bed is too warm or too hard.',
    '翻身',
    '每晚翻身约 10 至 30 次属于正常。\\n过多可能说明床铺过热或过硬。',
  ],
  intro_bodymove: [
    'Movement',
    'How strongly you move, minute by minute.\\nIn deep sleep you hardly move at all.',
    '体动',
    '每分钟的体动强度。\\n深睡时几乎不动。',
  ],
  intro_temp: [
    'Temperature',
    'Most people sleep best between 18 and 22 °C.',
    '温度',
    '多数人在 18 至 22 °C 睡得最好。',
  ],
  intro_humidity: [
    'Humidity',
    'Air between 40 and 60 % is good for nose and skin.',
    '湿度',
    '40 至 60 % 的湿度对呼吸和皮肤有益。',
  ],
  sleep_duration: [
    'Sleep duration',
    'Adults need 7 to 9 hours.\\nWhat counts is how you feel by day.',
    '睡眠时长',
    '成人需要 7 至 9 小时。\\n以白天的精神状态为准。',
  ],
  sleep_efficiency: [
    'Sleep efficiency',
    'The part of your time in bed that you sleep. 85 % and more is good.',
    '睡眠效率',
    '睡着时间占卧床时间的比例，85 % 以上为佳。',
  ],
  sleep_rule: [
    'Regular sleep',
    'Go to bed and get up at the same time, also at weekends.\\nHalf an hour more or less does no harm.',
    '睡眠规律',
    '每天在相同时间入睡和起床，周末也一样。\\n相差半小时无妨。',
  ],
  sleep_interrupt: [
    'Interrupted sleep',
    'Waking up once or twice is normal.\\nDrink less in the evening if you often have to get up.',
    '睡眠中断',
    '醒来一两次属于正常。\\n如果经常起夜，晚上请少喝水。',
  ],
}

/**
 * Finds the four texts of a key and gives the title and description in one of the two languages.
 * For example, "hrv" with "en" gives the title "Heart rate variability", and with "zh-CN" the
 * Chinese title of the same entry.
 */
export function explain(name: string, language: string) {
  const texts = explanations[name]
  // A key without an entry gives undefined and no error, so a caller has to expect that.
  if (!texts) return undefined
  // This relies on the order within an entry: English title, English text, Chinese title, Chinese
  // text. `slice(2)` skips the English pair; without it the first two texts are taken and the
  // others ignored. A new entry in another order would show the wrong language. The test covers
  // "zh" and longer codes that begin with it, but it is case-sensitive. Every other language, and
  // an empty text too, gets English.
  const [title, description] = language.startsWith('zh') ? texts.slice(2) : texts
  // The texts go out as they stand. The backslash and "n" stay two characters, and the bold tags
  // stay in the text, so whoever shows a description has to turn them into line breaks and bold
  // type.
  return { title, description }
}
