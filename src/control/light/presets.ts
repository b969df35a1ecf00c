/** Lamps use the index in this list. The last entry runs through all colours. */
export const presets = [
  '#fff1cf',
  '#dfebff',
  '#f33c52',
  '#fd6e2a',
  '#ffdb2a',
  '#72f166',
  '#2eedd5',
  '#6cb8ff',
  '#dd64ff',
  'conic-gradient(#f33c52, #ffdb2a, #72f166, #2eedd5, #6cb8ff, #dd64ff, #f33c52)',
]
