import { newEmployee, newStore } from './account/newMerchant'
import { emptyMerchantData, LINE, ROLE, type Goods, type Payments, type Service } from './model'
import type { NewLine } from './ledger/draft'
import { defaultBatch, moveStock } from './ledger/stock'
import { recordSale } from './ledger/sales'

/** The first of May; later moments are hours and minutes of it. */
export const DAY = '2025-05-01'
export const at = (time: string) => `${DAY} ${time}:00`

/**
 * A small shop for tests: a haircut for 100 whose work earns 40 per cent in cash, a soap for 10 of which 5 are in stock,
 * a card of 500 with 50 on top and a free soap, and a package of three haircuts for 240. One member, one walk-in.
 */
export function exampleShop() {
  const data = emptyMerchantData({
    MerchantNO: '1',
    MerchantDesc: 'Example',
    LogoUrl: '',
    Mobile: '',
    Mail: '',
    CurrencySymbol: '¥',
    CurrencyCode: 'CNY',
    RegisterCountry: 'CN',
    CreateDate: at('08:00'),
    LaKaLaMerchantNO: 'Q1',
  })
  data.stores.push(newStore(data, { StoreDesc: 'Example', StoreID: 'S1' }))
  const someone = { UserName: 'An', StoreID: 'S1', CreateDate: at('08:00') }
  data.employees.push(
    newEmployee(data, { ...someone, EmployeeID: 'an', RoleID: ROLE.owner }),
    newEmployee(data, { ...someone, EmployeeID: 'bo' }),
  )
  data.members = [
    { MemberID: 'M1', UserName: 'Ida', StoreID: 'S1', ChargeDay: DAY, EmployeeID: '', plates: [] } as never,
  ]
  data.trackTemplates = [
    { TrackTemplateID: 'F1', TrackTemplateDesc: '', Type: 2, stages: [{ Day: 3, Content: '', NonMemberContent: '' }] },
  ]
  data.services = [
    {
      ProjectID: 'cut',
      ProjectDesc: 'Haircut',
      Price: 100,
      WorkCommission: 40,
      WorkCommissionType: 2,
      AssignWorkCommission: 50,
      AssignWorkCommissionType: 2,
      TrackTemplateID: 'F1',
    } as Service,
  ]
  data.goods = [{ GoodsID: 'soap', GoodsDesc: 'Soap', Price: 10, SaleCommission: 100, SaleCommissionType: 4 } as Goods]
  data.warehouses = [{ StockNO: 'H1', StockDesc: '', Address: '', IsDefault: 1, StoreID: 'S1' }]
  moveStock(
    data,
    'H1',
    defaultBatch('soap'),
    5,
    { Type: 0, RelPaperNO: '', EmployeeID: 'an', CreateDate: at('08:00') },
    4,
  )

  const terms = {
    GroupNO: '',
    NumberEnabled: 0,
    EndDays: 1,
    EndDaysType: 3,
    EndDaysEnabled: 0,
    ExtWorkCommission: 0,
  } as const
  const use = { LENumber: 9, LEWorkCommission: 30, LEWorkCommissionType: 1, GEEnabled: 0, GENumber: 0 } as const
  data.cardProducts = [
    {
      CardID: 'gold',
      CardDesc: 'Gold',
      CateNO: '',
      FirstConsumeDate: 1,
      SaleTag: 0,
      tiers: [
        {
          CardIdx: 1,
          CardSalePrice: 500,
          CardGiveAmount: 50,
          GiveAmountWorkCommissionType: 0,
          CardSaleCommission: 10,
          CardSaleCommissionType: 2,
        },
      ],
      giftServices: [],
      giftGoods: [{ ...terms, CardIdx: 1, GoodsID: 'soap', Number: 1 }],
      benefits: [],
    },
  ]
  data.packageProducts = [
    {
      CardID: 'three',
      CardDesc: 'Three cuts',
      CateNO: '',
      SalePrice: 240,
      OrigPrice: 300,
      SaleCommission: 100,
      SaleCommissionType: 4,
      CalcATV: 1,
      FirstConsumeDate: 1,
      SalePriceWorkCommissionType: 0,
      SaleTag: 0,
      services: [{ ...terms, ...use, GEWorkCommission: 0, GEWorkCommissionType: 1, ProjectID: 'cut', Number: 3 }],
      goods: [],
    },
  ]

  const sell = (
    lines: NewLine[],
    payments: Payments,
    more: { MemberID?: string; TipAmount?: number; time?: string; CreateDate?: string } = {},
  ) => {
    const { time = '10:00', ...rest } = more
    return recordSale(data, { StoreID: 'S1', EmployeeID: 'an', CreateDate: at(time), lines, payments, ...rest })
  }
  return { data, sell }
}

export const haircut = (more: Partial<NewLine> = {}): NewLine => ({
  Type: LINE.service,
  RelContentID: 'cut',
  RelContentName: 'Haircut',
  SalePrice: 100,
  ...more,
})
export const soap = (Number = 1, more: Partial<NewLine> = {}): NewLine => ({
  Type: LINE.goods,
  RelContentID: 'soap',
  RelContentName: 'Soap',
  Number,
  SalePrice: 10 * Number,
  ...more,
})
export const goldCard: NewLine = {
  Type: LINE.topUp,
  RelContentID: 'gold',
  RelContentName: 'Gold',
  CardID: 'gold',
  CardIdx: 1,
  SalePrice: 500,
  GiveAmount: 50,
}
export const threeCuts: NewLine = {
  Type: LINE.package,
  RelContentID: 'three',
  RelContentName: 'Three cuts',
  CardID: 'three',
  SalePrice: 240,
}
