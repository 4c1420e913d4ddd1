import { expect, it } from 'vitest'
import { blankPackage, packageDraftOf, packageForm, sharesZeroPrice } from './packageDraft'

const terms = { Number: 6, NumberEnabled: 0, EndDays: 1, EndDaysType: 4, EndDaysEnabled: 1, ExtWorkCommission: 3 }
const service = (ProjectID: string, GroupNO: string) => ({
  ...terms,
  ProjectID,
  ProjectDesc: ProjectID,
  GroupNO,
  LENumber: 8,
  LEWorkCommission: 5,
  LEWorkCommissionType: 1,
  GEEnabled: 1,
  GENumber: 9,
  GEWorkCommission: 4,
  GEWorkCommissionType: 3,
})

it('posts a loaded package with its hidden fields, and a group as one element per member', () => {
  const header = {
    CardDesc: 'Course',
    CateNO: 'K1',
    SalePrice: 550,
    OrigPrice: 660,
    SaleCommission: 10,
    SaleCommissionType: 1,
    CalcATV: 0,
    FirstConsumeDate: 0,
    SalePriceWorkCommissionType: 0,
  }
  const draft = packageDraftOf({
    ...header,
    CardID: 'T1',
    CateDesc: 'Courses',
    SaleTag: 1,
    $1: [service('P1', '17'), service('P2', ''), service('P3', '17')],
    $2: [{ ...terms, GoodsID: 'G1', GoodsDesc: 'Serum', GroupNO: '', Number: 1 }],
  })
  expect(Object.keys(draft.content.service)).toEqual(['groupno_17', 'id_P2'])
  expect(packageForm(draft)).toEqual({
    ...header,
    ProjectID: ['P1', 'P3', 'P2'],
    Project_GroupNO: ['17', '17', ''],
    Project_ExtWorkCommission: [0, 0, 0],
    Project_NumberEnabled: [0, 0, 0],
    Project_Number: [6, 6, 6],
    Project_EndDaysEnabled: [1, 1, 1],
    Project_EndDays: [1, 1, 1],
    Project_EndDaysType: [4, 4, 4],
    Project_GEEnabled: [1, 1, 1],
    Project_GENumber: [9, 9, 9],
    Project_GEWorkCommission: [4, 4, 4],
    Project_GEWorkCommissionType: [3, 3, 3],
    Project_LENumber: [8, 8, 8],
    Project_LEWorkCommission: [5, 5, 5],
    Project_LEWorkCommissionType: [1, 1, 1],
    GoodsID: ['G1'],
    Goods_GroupNO: [''],
    Goods_NumberEnabled: [0],
    Goods_Number: [1],
    Goods_EndDaysEnabled: [1],
    Goods_EndDays: [1],
    Goods_EndDaysType: [4],
  })
})

it.each([
  { SalePrice: 0, SalePriceWorkCommissionType: 1, warns: true },
  { SalePrice: '0.00', SalePriceWorkCommissionType: 1, warns: true },
  { SalePrice: 0, SalePriceWorkCommissionType: 0, warns: false },
  { SalePrice: 0.01, SalePriceWorkCommissionType: 1, warns: false },
])('price $SalePrice with commission type $SalePriceWorkCommissionType warns: $warns', ({ warns, ...fields }) => {
  expect(sharesZeroPrice({ ...blankPackage(), ...fields })).toBe(warns)
})
