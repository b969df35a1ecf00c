/*
 * Runs the examiner on a page of known good and bad elements. The page is filled, the examiner's
 * script is added, the canvas is painted, and `unroll` runs before `findFaults`. The findings are
 * compared as a whole list, so a missing fault, an additional one or another order fails the test.
 */
import { expect, test } from '@playwright/test'
import { examiner, findFaults, unroll } from '../scripts/look/examine'

/**
 * With 50 px to the rem, the limit of 0.88 rem is 44 px: ordinary buttons here just reach it, and
 * “Low” with 40 px gives 0.80.
 */
const style = `
  html { font-size: 50px }
  body { margin: 0; font-size: 16px; color: #333 }
  main { height: 100vh; overflow: auto }
  button { display: block; height: 44px }
`
/**
 * Covers the top tenth of the screen and with it the 8 px text “Under the question”, which must
 * therefore not be reported.
 */
const question = '<aside style="position: fixed; inset: 0 0 90% 0; background: #fff">A question</aside>'

test('the examiner finds texts and controls that are too small, too wide, too faint, cut off or overlapping, and no others', async ({
  page,
}) => {
  await page.setContent(`
    <meta name="viewport" content="width=device-width, minimum-scale=1">
    <style>${style}</style>
    <main>
      <p style="font-size: 8px">Under the question</p>
      <p style="height: 700px">Dark</p>
      <small style="font-size: 11px">Small</small>
      <p style="color: #999">Faint</p>
      <p style="opacity: 0.5">Half</p>
      <p style="color: #999; margin-bottom: -16px">Under a bar</p> <div style="position: relative; height: 8px; background: #333"></div>
      <div style="background: linear-gradient(#eee, #fff)">On a shade</div>
      <div style="width: 380px; background: #222; color: #777">Wide</div>
      <button>High</button> <button disabled style="color: #aaa">Off</button>
      <button style="height: 40px">Low</button>
      <label style="display: block; height: 44px"><input type="checkbox"> Box</label>
      <svg viewBox="0 0 100 10" width="50"><text y="9" font-size="16">Drawn</text></svg>
      <canvas></canvas>
      <p style="width: 40px; overflow: hidden; white-space: nowrap">Longer than its room</p>
      <p style="width: 40px; overflow: auto; white-space: nowrap">It can be scrolled</p>
      <input style="width: 60px; height: 44px" placeholder="Enter your name"> <input style="height: 44px" placeholder="Name">
      <p style="margin-bottom: -26px">One</p> <p>Another</p>
      <div style="display: flex"><span style="width: 60px">Neighbour</span><b style="position: relative; background: #fff">!!!!!!!!!!!!</b></div>
    </main>
    ${question}`)
  await page.addScriptTag({ content: await examiner })
  const app = page.locator('html')
  // A canvas keeps pixels and no words, so the drawing comes after the examiner's script is in the
  // page.
  await page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
    const context = canvas.getContext('2d')
    if (context) context.font = '10px sans-serif'
    context?.fillText('Painted', 20, 20)
  })
  await unroll(app, page)
  const faults = await findFaults(app, page)
  // “Drawn” has size 16 in a drawing scaled from 100 units to 50 px, hence 8.0. “Half” mixes #333
  // evenly with white to #999, so it gets the same 2.85 as “Faint”. The disabled “Off” is faint
  // too but must not be listed.
  expect(faults.map(({ rule, what }) => `${rule}: ${what}`)).toEqual([
    'text under 12 px: “Small” 11.0',
    'text under 12 px: “Drawn” 8.0',
    'text under 12 px: “Painted” 10.0',
    'wider than the screen: “Wide”',
    'cut off: “Longer than its room”',
    'cut off: “Neighbour”',
    'cut off: “Enter your name”',
    'over each other: “One” and “Another”',
    'over each other: “Neighbour” and “!!!!!!!!!!!!”',
    'touch target under 0.88 rem: “Low” 0.80',
    'contrast under 4.5 to 1: “Faint” 2.85',
    'contrast under 4.5 to 1: “Half” 2.85',
    'contrast under 4.5 to 1: “Wide” 3.55',
  ])
})
