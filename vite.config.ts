import vue from '@vitejs/plugin-vue'
import pxToRem from 'postcss-pxtorem'
import { defineConfig } from 'vitest/config'
import { compileAtOnce, firstFiles, watchFirstLoads } from './scripts/firstLoads.ts'
import { completeLicenses } from './scripts/licenses.ts'
import { forAnyWebView } from './scripts/oldWebViews.ts'
import { sourceMapsIn } from './scripts/sourceMaps.ts'
import { splitCatalogues } from './scripts/texts/used.ts'
import { simulatedPhone } from './sim/page/vitePlugin.ts'

// Vant is drawn for a width of 375 px, where our root font size is 50 px. Our own styles are in rem already.
const vantToRem = pxToRem({
  rootValue: 50,
  propList: ['*'],
  minPixelValue: 2,
  exclude: (file) => !file.includes('vant'),
})

const licenses = 'assets/licenses.md'

export default defineConfig({
  base: './',
  plugins: [
    vue(),
    splitCatalogues(),
    simulatedPhone(),
    watchFirstLoads(),
    forAnyWebView(),
    completeLicenses(licenses),
    sourceMapsIn('source-maps'),
  ],
  define: { __VUE_OPTIONS_API__: false },
  css: { postcss: { plugins: [vantToRem] } },
  json: { namedExports: false, stringify: true },
  build: {
    cssTarget: ['chrome80', 'safari14'],
    // Only iOS 16 would need the polyfill, to load the same files a little earlier.
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 600,
    sourcemap: 'hidden',
    license: { fileName: licenses },
    rolldownOptions: {
      output: { codeSplitting: { groups: firstFiles }, postBanner: compileAtOnce },
      // The scripts for old web views take most of the time.
      checks: { bundlerTimings: false },
    },
  },
  test: {
    include: ['src/**/*.test.ts', 'sim/**/*.test.ts'],
    environment: 'happy-dom',
    // The files share processes. What could pass from one to the next is reset here.
    isolate: false,
    setupFiles: './tests/freshFile.ts',
    env: { TZ: 'Europe/Berlin' },
    // Only ends what hangs. Time is simulated in the tests, but a busy machine may need a minute to compile whole screens.
    testTimeout: 180_000,
    hookTimeout: 180_000,
    // The launch parameters are read when the first module loads.
    environmentOptions: { happyDOM: { url: 'http://phone.test/?system=Android&language=en-us&countryCode=DE' } },
    // Vant's style modules import CSS, which Node cannot.
    server: { deps: { inline: ['vant'] } },
  },
})
