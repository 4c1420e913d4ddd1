import { expect, it } from 'vitest'
import { blankCateringFields, cateringFieldsOf, cateringFormOf, orderMethodsOf } from './cateringDraft'

const flagsOf = (flags: number[]) => Object.fromEntries(flags.map((on, index) => [`DistributionType${index + 1}`, on]))

it.each([
  { trade: 'lingshou', stored: [0, 1, 0, 0, 0], ticked: ['2'], posted: [0, 1, 1, 0, 1] },
  { trade: 'fuzhuang', stored: [0, 0, 1, 0, 1], ticked: [], posted: [0, 0, 1, 0, 1] },
  { trade: 'CanYin', stored: [1, 1, 1, 1, 0], ticked: ['1', '2', '3', '4'], posted: [1, 1, 1, 1, 0] },
])('in $trade, methods stored as $stored are posted as $posted', ({ trade, stored, ticked, posted }) => {
  const shown = orderMethodsOf(trade)
  const fields = cateringFieldsOf(flagsOf(stored), shown)
  expect(fields.DistributionTypes).toEqual(ticked)
  expect(cateringFormOf(fields, shown)).toMatchObject(flagsOf(posted))
})

it('posts every linked store in the order of the ids, with null where it has no printer', () => {
  const $1 = [
    { StoreID: 'S10', PrintDeviceNO: 'K1', LabelPrintDeviceNO: '' },
    { StoreID: 'S9', PrintDeviceNO: null, LabelPrintDeviceNO: 'L1' },
  ]
  expect(cateringFormOf(cateringFieldsOf({ $1 }, []), [])).toMatchObject({
    Kitchen_PD_StoreID: ['S9', 'S10'],
    Kitchen_PD_NO: [null, 'K1'],
    Label_PD_StoreID: ['S9', 'S10'],
    Label_PD_NO: ['L1', null],
  })
  expect(cateringFormOf(blankCateringFields([]), [])).toMatchObject({ Kitchen_PD_StoreID: [], Label_PD_StoreID: [] })
})
