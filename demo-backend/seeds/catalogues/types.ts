import type { Drawing } from '../../pictures/drawings'

interface GoodsExtras {
  /** How the goods are counted; "个" or "pc" if nothing is said. */
  unit?: string
  offSale?: true
  /** Used up in the store, not sold. */
  consumable?: true
  /** Days that it keeps; such goods are kept by batch. */
  keeps?: number
  /** Sold in several forms, each with its own price. */
  variants?: { attribute: string; prices: Record<string, number> }
  /** The names of the sale options that go with it. */
  options?: string[]
}

/** Goods as "name, price, drawing", services as "name, price, minutes". */
type GoodsSeed = [name: string, price: number, drawing: Drawing, extras?: GoodsExtras]
type ServiceSeed = [name: string, price: number, minutes: number, extras?: { offSale: true }]

/** What a card or package holds, by name: how often, and how many months it is valid. A list shares one count. */
export interface ContentSeed {
  of: string | string[]
  /** Left out: without limit. */
  times?: number
  /** Left out: for ever. */
  months?: number
}

export interface CardSeed {
  name: string
  category: string
  /** Per cent to pay when the card pays. */
  services: number
  goods: number
  /** Each tier with the price, the bonus on top and its gifts. */
  tiers: { price: number; bonus: number; gifts?: ContentSeed[] }[]
  offSale?: true
}

export interface PackageSeed {
  name: string
  category: string
  price: number
  contents: ContentSeed[]
  offSale?: true
}

export interface OptionSeed {
  name: string
  /** 1 any number, 2 exactly one, 3 at least one, 4 with quantities. */
  buyType: 1 | 2 | 3 | 4
  prices: Record<string, number>
}

export interface ComboSeed {
  name: string
  price: number
  always: string[]
  /** By the name of the group: how many are chosen, and the surcharge of each dish. */
  choices: Record<string, { count: number; prices: Record<string, number> }>
}

export interface CatalogueSeed {
  /** By category. */
  services: Record<string, ServiceSeed[]>
  goods: Record<string, GoodsSeed[]>
  cards: CardSeed[]
  packages: PackageSeed[]
  options?: OptionSeed[]
  combos?: { category: string; items: ComboSeed[] }
}
