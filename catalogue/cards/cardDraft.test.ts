import { describe, expect, it } from 'vitest'
import { checkBenefit } from '../benefits/benefits'
import { benefitTreeOf, cardDraftOf, earlierTwin, lastIdxOf, mergeCards, nextTier, type Tier } from './cardDraft'
import { cardForm } from './cardPayload'
import type { DebitCardProduct } from './cardProducts'

const ROOTS = { goods: 'All products', project: 'All services', times: 'All packages' }
const tierWith = (fields: Partial<Tier>): Tier => ({ ...nextTier([], ROOTS), ...fields })

const storedTier = { GiveAmountWorkCommissionType: 1, CardSaleCommission: '2.5', CardSaleCommissionType: 2 }
const terms = { GroupNO: '', Number: 2, NumberEnabled: 0, EndDays: 6, EndDaysType: 3, EndDaysEnabled: 0 }
const benefit = { CateNO: '#', ContentDesc: 'Node', DiscountType: 1 }

const stored = (): DebitCardProduct => ({
  CardID: 'C1',
  CardDesc: 'Gold',
  CateNO: 'K1',
  CateDesc: 'Cards',
  FirstConsumeDate: '0',
  SaleTag: 0,
  $1: [
    { ...storedTier, CardIdx: 1, CardSalePrice: '100.50', CardGiveAmount: 0 },
    { ...storedTier, CardIdx: '3', CardSalePrice: 500, CardGiveAmount: 50 },
  ],
  $2: [
    {
      ...terms,
      CardIdx: 3,
      ProjectID: 'P1',
      ProjectDesc: 'Facial',
      ExtWorkCommission: 7,
      LENumber: 8,
      LEWorkCommission: 5,
      LEWorkCommissionType: 3,
      GEEnabled: '',
      GENumber: null,
      GEWorkCommission: '',
      GEWorkCommissionType: '',
    },
  ],
  $3: [
    { ...terms, CardIdx: 3, GoodsID: 'G1', GoodsDesc: 'Toner', GroupNO: '17' },
    { ...terms, CardIdx: 3, GoodsID: 'G2', GoodsDesc: 'Cream', GroupNO: '17' },
    { ...terms, CardIdx: 1, GoodsID: 'G1', GoodsDesc: 'Toner', NumberEnabled: 1 },
  ],
  $4: [1, 3].flatMap((CardIdx) => [
    { ...benefit, CardIdx, ContentID: 'K9', Type: 38, Discount: 100 },
    { ...benefit, CardIdx, ContentID: 'P1', Type: 2, Discount: 20, DiscountType: 2 },
    { ...benefit, CardIdx, ContentID: 'Goods', Type: 19, Discount: 95 - CardIdx },
  ]),
})

it('posts a loaded card as it was stored', () => {
  expect(cardForm(cardDraftOf(stored()))).toEqual({
    CardDesc: 'Gold',
    CateNO: 'K1',
    FirstConsumeDate: 0,
    CardDtl_CardIdx: [1, 3],
    CardDtl_SalePrice: [100.5, 500],
    CardDtl_GiveAmount: [0, 50],
    CardDtl_SaleCommission: [2.5, 2.5],
    CardDtl_SaleCommissionType: [2, 2],
    CardDtl_GVWorkCommissionType: [1, 1],
    CardDtlContent_CardIdx: ['1', '1', '1', '3', '3', '3'],
    CardDtlContent_ContentID: ['Goods', 'P1', 'K9', 'Goods', 'P1', 'K9'],
    CardDtlContent_Type: [19, 2, 38, 19, 2, 38],
    CardDtlContent_Discount: [94, 20, 100, 92, 20, 100],
    CardDtlContent_DiscountType: [1, 2, 1, 1, 2, 1],
    GiveProject_CardIdx: ['3'],
    GiveProject_ProjectID: ['P1'],
    GiveProject_GroupNO: [''],
    GiveProject_NumberEnabled: [0],
    GiveProject_Number: [2],
    GiveProject_EndDaysEnabled: [0],
    GiveProject_EndDays: [6],
    GiveProject_EndDaysType: [3],
    GiveProject_ExtWorkCommission: [7],
    GiveProject_LENumber: [8],
    GiveProject_LEWorkCommission: [5],
    GiveProject_LEWorkCommissionType: [3],
    GiveProject_GEEnabled: [0],
    GiveProject_GENumber: [0],
    GiveProject_GEWorkCommission: [0],
    GiveProject_GEWorkCommissionType: [0],
    GiveGoods_CardIdx: [1, 3, 3],
    GiveGoods_GoodsID: ['G1', 'G1', 'G2'],
    GiveGoods_GroupNO: ['', '17', '17'],
    GiveGoods_NumberEnabled: [1, 0, 0],
    GiveGoods_Number: [2, 2, 2],
    GiveGoods_EndDaysEnabled: [0, 0, 0],
    GiveGoods_EndDays: [6, 6, 6],
    GiveGoods_EndDaysType: [3, 3, 3],
  })
})

describe('a new tier', () => {
  it.each([
    { present: [], next: 1 },
    { present: [1, 2], next: 3 },
    { present: [3, 1], next: 4 },
    { present: [1, 2], lastIdx: 5, next: 6 },
    { present: [1, 7], lastIdx: 5, next: 8 },
  ])('after $present, of up to $lastIdx, is number $next', ({ present, lastIdx, next }) => {
    const tiers = present.map((CardIdx) => tierWith({ CardIdx }))
    expect(nextTier(tiers, ROOTS, lastIdx).CardIdx).toBe(next)
  })

  it.each([{ tiers: [] }, { tiers: [tierWith({ benefits: { goods: {}, project: {}, times: {} } })] }])(
    'pays for everything at the full price if there is nothing to copy',
    ({ tiers }) => {
      expect(cardForm({ CardDesc: '', FirstConsumeDate: 1, tiers: [nextTier(tiers, ROOTS)] })).toMatchObject({
        CardDtlContent_ContentID: ['Goods', 'Project', 'Times'],
        CardDtlContent_Type: [19, 29, 39],
        CardDtlContent_Discount: [100, 100, 100],
      })
    },
  )

  it('has its own copy of the first discounts, and shares later ticks', () => {
    const { tiers } = cardDraftOf(stored())
    const added = nextTier(tiers, ROOTS)
    tiers.push(added)
    expect(added.benefits.goods.Goods?.discount.value).toBe(94)
    added.benefits.goods.Goods!.discount.value = 50

    const data = { id: 'G5', parent: 'K2', text: 'Oil', CateType: 1, ContentType: 1 }
    checkBenefit(benefitTreeOf(tiers, 4), { data, checked: false }, 'goods')
    const discounts = tiers.map(({ benefits }) => Object.values(benefits.goods).map(({ discount }) => discount.value))
    expect(discounts.map(String)).toEqual(['94,100', '92,100', '50,100'])
    expect(benefitTreeOf(tiers, 1).projectGoodsTimesModel_ID.goods_id).toEqual(['Goods', 'G5'])
  })
})

it.each([
  { amounts: [100, 200], twins: [undefined, undefined] },
  { amounts: [100, 200, '100.00', 100], twins: [undefined, undefined, 1, 1] },
])('of the amounts $amounts, only later ones repeat', ({ amounts, twins }) => {
  const tiers = amounts.map((CardSalePrice, index) => tierWith({ CardIdx: index + 1, CardSalePrice }))
  expect(tiers.map((tier) => earlierTwin(tiers, tier)?.CardIdx)).toEqual(twins)
})

it('loads a card whose empty result sets are null', () => {
  const { tiers } = cardDraftOf({ ...stored(), $2: null, $3: null, $4: null })
  expect(tiers.map(({ CardIdx }) => CardIdx)).toEqual([1, 3])
})

it('keeps the top-up options that two people have added, and gives each the ticks of both', () => {
  const [opened, edited, theirs] = [stored(), stored(), stored()].map((card) => ({ ...cardDraftOf(card), CateType: 3 }))
  const service = { id: 'P7', parent: 'K2', text: 'Peel', CateType: 2, ContentType: 2 }
  edited!.tiers.push({ ...nextTier(edited!.tiers, ROOTS), CardSalePrice: 800 })
  checkBenefit(benefitTreeOf(edited!.tiers, 1), { data: service, checked: false }, 'project')
  theirs!.tiers[0]!.CardSalePrice = 120
  theirs!.tiers.push({ ...nextTier(theirs!.tiers, ROOTS), CardSalePrice: 900 })
  const { tiers } = mergeCards({ opened: opened!, edited: edited!, stored: theirs! }, 4)
  expect(tiers.map(({ CardIdx, CardSalePrice }) => [CardIdx, CardSalePrice])).toEqual([
    [1, 120],
    [3, 500],
    [5, 800],
    [4, 900],
  ])
  expect(tiers.map(({ benefits }) => Object.keys(benefits.project))).toEqual(Array(4).fill(['P1', 'P7']))
})

it('takes a top-up option whose save got no answer for the stored one', () => {
  const opened = { ...cardDraftOf(stored()), CateType: 3 }
  const added = { ...nextTier(opened.tiers, ROOTS), CardSalePrice: 800 }
  const edited = { ...opened, tiers: [...opened.tiers, { ...added, CardGiveAmount: 5 }] }
  const { tiers } = mergeCards({ opened, edited, stored: { ...opened, tiers: [...opened.tiers, added] } }, 4)
  expect(tiers.map(({ CardIdx, CardGiveAmount }) => [CardIdx, CardGiveAmount])).toEqual([
    [1, 0],
    [3, 50],
    [4, 5],
  ])
})

it.each([
  { what: 'and removed it again', LastCardIdx: 4, theirs: [], numbers: [1, 3, 5] },
  { what: 'and removed the one after it', LastCardIdx: 5, theirs: [900], numbers: [1, 3, 6, 4] },
])('gives no number twice if a colleague has stored an option $what', ({ LastCardIdx, theirs, numbers }) => {
  const opened = { ...cardDraftOf(stored()), CateType: 3 }
  const withTiers = (amounts: number[]) => ({
    ...opened,
    tiers: [...opened.tiers, ...amounts.map((CardSalePrice) => ({ ...nextTier(opened.tiers, ROOTS), CardSalePrice }))],
  })
  const lastIdx = lastIdxOf({ ...stored(), LastCardIdx })
  const { tiers } = mergeCards({ opened, edited: withTiers([800]), stored: withTiers(theirs) }, lastIdx)
  expect(tiers.map(({ CardIdx }) => CardIdx)).toEqual(numbers)
})
