import { describe, expect, it } from 'vitest'
import { allHeightList, allWeightList, genderStrToNumer, getGenderStr, temperatureTypeStr } from './units'

describe('the rows of the pickers', () => {
  it.each([
    ['centimetres', allHeightList(1), 131, 100, 230],
    ['feet and inches', allHeightList(2), 53, "3'3''", "7'7''"],
    ['kilograms', allWeightList(1), 231, 20, 250],
    ['pounds', allWeightList(2), 508, 44, 551],
  ])('%s', (_, rows, count, first, last) => {
    expect(rows).toHaveLength(count)
    expect([rows[0].name, rows[count - 1].name]).toEqual([first, last])
  })

  it('turns the foot after eleven inches', () => {
    expect(allHeightList(2)[9].name).toBe("4'0''")
  })
})

it('takes every code but 2 for the first one', () => {
  expect([0, 1, 2, 3].map(getGenderStr)).toEqual(['userinfo_man', 'userinfo_man', 'userinfo_female', 'userinfo_man'])
  expect([0, 2].map(temperatureTypeStr)).toEqual(['℃', '℉'])
  expect(['userinfo_female', ''].map(genderStrToNumer)).toEqual([2, 1])
})
