/*
 * Serves the texts that the app shows, such as explanations, terms, common questions and a tip,
 * along with the music lists, and stores uploaded logs. Handlers return bare data, which the
 * server wraps in its answer. A lookup that finds nothing is refused with 1005 and the name of the
 * wrong field.
 */
import { Refused } from '../faults'
import { documents } from './documents'
import { explain } from './explanations'
import { pageAddress, pictureAddress } from './files'
import { albumsOf, musicOf } from './music'
import { copyInfo } from './productNames'
import type { Routes } from './server'

/**
 * The position in this list determines the id, so a new entry anywhere but at the end changes the
 * ids of those after it.
 */
const questions = [
  ['How do I get a report?', 'Sleep for at least three hours with your monitor. The report is ready when you get up.'],
  [
    'Why is my monitor offline?',
    'It needs power and a 2.4 GHz network. Unplug it, wait ten seconds and plug it in again.',
  ],
  ['Who sees my reports?', 'Your friends, and whoever sleeps on the other side of your bed if you share your data.'],
]
const FIRST_QUESTION = 10002

/**
 * `pos` rises with the place while `sort` falls: the third question has id 10004, `pos` 3 and
 * `sort` 18.
 */
const faq = ([title, content]: string[], place: number) => ({
  id: FIRST_QUESTION + place,
  title,
  category: 'pinorlet2',
  channelId: 14200,
  content,
  pos: place + 1,
  sort: 20 - place,
  topStatus: 0,
})

const advice = {
  imageUrl: pictureAddress('night'),
  tips: 'Keep a regular bedtime',
  content: pageAddress('a_regular_bedtime'),
  contentStatus: 2,
}

/** Contains scripts on purpose: the app must not run them. */
const terms = `
  <h2>Terms of use</h2>
  <p>Sleep well. Your nights belong to you.</p>
  <ul><li>Your friends see your reports until you end the friendship.</li><li>What else we do with them stands in our
  <a href="${pageAddress('privacy')}">privacy statement</a>.</li></ul>
  <script>document.title = 'The terms have run'</script><img src="x" onerror="document.title = 'The terms have run'">`

/**
 * A key must match the method in capitals and the path without its query. A bare function needs a
 * login, an object with `open` doesn't.
 */
export const textRoutes: Routes = {
  'GET /pro/other/description': {
    open: true,
    work: () => ({ version: '1', descriptions: documents() }),
  },
  'GET /pro/other/description/copyinfo': () => ({ copyinfo: copyInfo() }),
  'GET /pro/other/description/get': {
    open: true,
    work({ fields }) {
      const explanation = explain(fields.name, fields.lang)
      if (!explanation) throw new Refused(1005, 'name')
      return explanation
    },
  },
  'POST /pro/terms/info': {
    open: true,
    work: () => ({ content: terms }),
  },
  'GET /pro/help/faq/list': () => questions.map(faq),
  'GET /pro/help/faq/detail'({ fields }) {
    // "10003" gives index 1, the second question. 10001 gives -1 and a missing id gives NaN.
    // Neither finds an entry, so both are refused.
    const question = questions[Number(fields.id) - FIRST_QUESTION]
    if (!question) throw new Refused(1005, 'id')
    return { content: question[1] }
  },
  'GET /pro/flow/configFlowApp/get': () => [{ type: 4, data: advice }],

  'GET /pro/config/music': ({ fields }) => musicOf(Number(fields.deviceType)),
  'GET /kelvanor-discovery/musicAlbum/albumsPtoB': ({ fields }) => albumsOf(Number(fields.deviceType)),
  'POST /api/v1/log/upload': { open: true, work: ({ fields, server }) => void server.logs.push(fields.log) },
}
