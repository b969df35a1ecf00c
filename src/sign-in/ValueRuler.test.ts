/*
 * Drags the canvas of a mounted ValueRuler and checks that the bound height and the picture agree
 * afterwards. Drawing is mocked, so the arguments of the last call to drawRuler tell where the
 * ruler came to rest. Both letter sizes must give the same result.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import * as ruler from './ruler'
import ValueRuler from './ValueRuler.vue'

it.each([1, 2])(
  'stays at the value to which it was dragged, with letters of %i times the usual size',
  async (letters) => {
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue({ scale() {} } as never)
    const draw = vi.spyOn(ruler, 'drawRuler').mockReturnValue()
    const scale = { min: 100, max: 230 }
    const height = ref(175)
    const page = mount(
      {
        components: { ValueRuler },
        setup: () => ({ height, scale, style: { fontSize: `${letters * ruler.LETTERS}px` } }),
        template: '<ValueRuler v-model="height" :scale="scale" :style="style" label="Height" />',
      },
      { attachTo: document.body },
    )
    const canvas = page.find('canvas')
    await canvas.trigger('pointerdown', { isPrimary: true, clientX: 200 })
    // The finger goes left by three steps, which grow with the letters, so the value rises from
    // 175 to 178.
    await canvas.trigger('pointermove', { isPrimary: true, clientX: 200 - 3 * ruler.STEP * letters })
    await canvas.trigger('pointerup')
    const [, , offset, width] = draw.mock.lastCall ?? []
    expect([height.value, ruler.valueAt(Number(offset), scale, Number(width))]).toEqual([178, 178])
    page.unmount()
  },
)
