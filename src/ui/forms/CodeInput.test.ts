/*
 * Types into a mounted code field and checks that it keeps at most four digits, in the model and
 * on the page alike.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { ref } from 'vue'
import CodeInput from './CodeInput.vue'

it.each([
  ['letters', ['abcd'], ''],
  ['a code that was pasted with blanks', [' 12 34 '], '1234'],
  ['a fifth digit', ['1234', '12345'], '1234'],
])('keeps only the digits of %s, and still accepts the missing ones', async (_, typed, code) => {
  const model = ref('')
  const form = mount({
    components: { CodeInput },
    setup: () => ({ model }),
    template: '<CodeInput v-model="model" button-text="Send" :disabled="false" />',
  })
  const field = form.find('input')
  // With the fifth digit the model stays "1234", yet the field must drop the surplus digit as
  // well.
  for (const text of typed) await field.setValue(text)
  expect([field.element.value, model.value]).toEqual([code, code])
})
