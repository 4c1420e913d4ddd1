import type { Flag } from './merchant'

export const CATEGORY = { goods: 1, services: 2, packages: 3, cards: 4, tableAreas: 13 } as const

export interface Category {
  CateNO: string
  CateDesc: string
  Type: number
  /** Table areas belong to a store, all others to the merchant ("-1"). */
  StoreID: string
  RemindDay: number
  OrderIdx: number
}

/** What is deleted keeps its name for the orders and cards that refer to it. */
export const SALE = { on: 0, off: 1, deleted: 2 } as const
export type SaleTag = (typeof SALE)[keyof typeof SALE]

/** 1 fixed cash, 2 per cent cash, 3 fixed performance, 4 per cent performance. */
export type CommissionType = 1 | 2 | 3 | 4

export interface Goods {
  GoodsID: string
  GoodsDesc: string
  GoodsNO: string
  Barcode: string
  CateNO: string
  Price: number
  OrigPrice: number
  Url0: string
  /** How much of the unit one piece holds. */
  Spec: string
  SpecType: string
  SaleCommission: number
  SaleCommissionType: CommissionType
  CalcATV: Flag
  SaleTag: SaleTag
  OrderIdx: number
  DistributionType1: Flag
  DistributionType2: Flag
  DistributionType3: Flag
  DistributionType4: Flag
  DistributionType5: Flag
  BatchManageTag: Flag
  ExpireManageTag: Flag
  ShelfLifeDays: number
  SaleSkuAttrTemplateNO: string
  SaleSkuAttrJSON: string
  SaleSkuAttr_DefaultPrice: number
  SkuAttrJSON: string
  /** Set on a variant: the goods that it belongs to, and its choice of every attribute of these, joined by ";". */
  MainGoodsID: string
  Sku: string
  /** 100 is a combo of other goods. */
  GoodsType: number
  /** Used up in the store, never sold. */
  IsConsumable: Flag
}

/** What a combo holds: goods without a group always, and of each group a choice. */
export interface ComboItem {
  /** The combo. */
  ComboGoodsID: string
  GoodsID: string
  GroupNO: string
  GroupDesc: string
  /** How many pieces the combo holds; in a group, how many dishes are chosen from it. */
  Number: number
  /** 1: the same dish of a group may be chosen more than once. */
  Repeat: Flag
  /** On top of the combo's price. */
  AddPrice: number
}

/** One choice of a goods' sale options, kept ready for the till. */
export interface SaleOption {
  GoodsID: string
  /** "group=option". */
  SaleSkuName: string
  SaleSkuPrice: number
}

export interface Service {
  ProjectID: string
  ProjectDesc: string
  CateNO: string
  Price: number
  /** For the first visit. */
  FirstPrice: number
  WorkCommission: number
  WorkCommissionType: CommissionType
  AssignWorkCommission: number
  AssignWorkCommissionType: CommissionType
  TrackTemplateID: string
  CalcATV: Flag
  IsReserve: Flag
  Minute: number
  SaleTag: SaleTag
  OrderIdx: number
}

/** How often and how long something granted can be used, and what each use earns. */
export interface ContentTerms {
  /** Alternatives with one number share one count; empty for a single item. */
  GroupNO: string
  Number: number
  /** 1 without limit. */
  NumberEnabled: Flag
  EndDays: number
  /** 1 days, 2 weeks, 3 months, 4 years. */
  EndDaysType: number
  /** 1 without expiry. */
  EndDaysEnabled: Flag
  ExtWorkCommission: number
}

/** What a use of a service earns: one rule up to some number of uses, and perhaps another from some number on. */
export interface UseRule {
  LENumber: number
  LEWorkCommission: number
  LEWorkCommissionType: number
  GEEnabled: Flag
  GENumber: number
  GEWorkCommission: number
  GEWorkCommissionType: number
}

export interface ServiceTerms extends ContentTerms, UseRule {}

export interface CardTier {
  CardIdx: number
  CardSalePrice: number
  CardGiveAmount: number
  /** 0: the bonus counts as performance when it is spent. */
  GiveAmountWorkCommissionType: Flag
  CardSaleCommission: number
  CardSaleCommissionType: CommissionType
}

/** A reduction while paying with the card, for an item or for a whole branch of the catalogue. */
export interface PurchaseBenefit {
  CardIdx: number
  ContentID: string
  /** 1, 2, 3 one goods, service, package; 19, 29, 39 all of them; else a category. */
  Type: number
  /** 1 per cent to pay, 2 a fixed price. */
  Discount: number
  DiscountType: number
}

export interface CardProduct {
  CardID: string
  CardDesc: string
  CateNO: string
  /** Validity counts from 1 the first use, 0 the sale. */
  FirstConsumeDate: Flag
  SaleTag: SaleTag
  tiers: CardTier[]
  /** The highest number of a tier that was stored before. Removed ones keep theirs, since members may hold them. */
  LastCardIdx?: number
  giftServices: (ServiceTerms & { CardIdx: number; ProjectID: string })[]
  giftGoods: (ContentTerms & { CardIdx: number; GoodsID: string })[]
  benefits: PurchaseBenefit[]
}

export interface PackageProduct {
  CardID: string
  CardDesc: string
  CateNO: string
  SalePrice: number
  OrigPrice: number
  SaleCommission: number
  SaleCommissionType: CommissionType
  CalcATV: Flag
  FirstConsumeDate: Flag
  /** 1: what a use earns is a share of the price paid, 0: as set for each service. */
  SalePriceWorkCommissionType: Flag
  SaleTag: SaleTag
  services: (ServiceTerms & { ProjectID: string })[]
  goods: (ContentTerms & { GoodsID: string })[]
}

export interface SpecUnit {
  SpecNO: string
  SpecDesc: string
  Type: number
}

export interface SaleOptionTemplate {
  SkuTemplateNO: string
  SkuTemplateDesc: string
  SkuAttrJSON: string
}

export interface TrackTemplate {
  TrackTemplateID: string
  TrackTemplateDesc: string
  Type: number
  stages: { Day: number; Content: string; NonMemberContent: string }[]
}

export interface CataloguePart {
  categories: Category[]
  goods: Goods[]
  comboItems: ComboItem[]
  saleOptions: SaleOption[]
  services: Service[]
  cardProducts: CardProduct[]
  packageProducts: PackageProduct[]
  specUnits: SpecUnit[]
  saleOptionTemplates: SaleOptionTemplate[]
  trackTemplates: TrackTemplate[]
}

export const emptyCatalogue = (): CataloguePart => ({
  categories: [],
  goods: [],
  comboItems: [],
  saleOptions: [],
  services: [],
  cardProducts: [],
  packageProducts: [],
  specUnits: [],
  saleOptionTemplates: [],
  trackTemplates: [],
})
