import type { ComboPart, Payments } from './orders'

export const TABLE = { free: 0, inUse: 1, deleted: 2, unpaid: 20 } as const

export interface Table {
  TableNO: string
  StoreID: string
  /** The area, a category. */
  CateNO: string
  TableDesc: string
  /** Seats. */
  TablePeople: number
  /** 0 pay after the meal, 1 before. */
  ServeType: 0 | 1
  Tag: (typeof TABLE)[keyof typeof TABLE]
  /** The table order that is open; empty when the table is free. */
  PaperNO: string
  OrderIdx: number
}

/** Ordered by itself when a table is opened. */
export interface RequiredItem {
  StoreID: string
  GoodsID: string
  /** 1 per table, 2 per guest. */
  RuleType: 1 | 2
  RuleQty: number
}

export const TABLE_ORDER = {
  open: 1,
  paid: 2,
  tableChanged: 3,
  cancelled: 4,
  partlySettled: 6,
  unpaid: 20,
} as const

export interface Dish {
  RelContentID: string
  RelContentName: string
  SKU: string
  SKUKV: string
  /** "unit price" and "surcharge of the options" for one piece: as in the catalogue, and after a discount. */
  OrigPrice: number
  SaleSKUPrice_orig: number
  Price: number
  SaleSKUPrice: number
  Number: number
  /** How often its kitchen ticket was printed. */
  PrintQty: number
  combo?: ComboPart[]
}

/** What was ordered at one go. */
export interface Round {
  Idx: number
  EmployeeID: string
  CreateDate: string
  Memo: string
  dishes: Dish[]
  /** What was taken off again, in the order of the voids. `Number` is the quantity taken off. */
  voided?: Dish[]
}

/** Money that the guests have paid for a bill that stands no more. Amounts below 0 were handed back. */
export interface TableReceipt {
  /** The number of the bill. */
  PaperNO: string
  EmployeeID: string
  CreateDate: string
  payments: Payments
}

export interface TableOrder {
  PaperNO: string
  StoreID: string
  TableNO: string
  People: number
  /** The member at the table, if known. */
  MemberID: string
  EmployeeID: string
  CreateDate: string
  Tag: (typeof TABLE_ORDER)[keyof typeof TABLE_ORDER]
  /** Money off the whole order. */
  Discount: number
  rounds: Round[]
  /** The sale that settled it; empty until then. */
  OrderPaperNO: string
  /** The bill that stands contains this money too. */
  receipts: TableReceipt[]
}

export interface TablesPart {
  tables: Table[]
  requiredItems: RequiredItem[]
  tableOrders: TableOrder[]
}

export const emptyTables = (): TablesPart => ({ tables: [], requiredItems: [], tableOrders: [] })
