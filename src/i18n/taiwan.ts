/** Texts that differ in Taiwan. The app shows Hong Kong's texts there, too; translators see both side by side. */
export const taiwan = {
  best_sleep_Day: '均值分數 [[value]]',
  average_waking_hours: '清醒次數均值[[value1]]次，平均起夜次數均值[[value2]]次',
  current_week: '本周',
  last_week: '上周',
}
