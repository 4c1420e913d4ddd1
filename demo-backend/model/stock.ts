import type { Flag } from './merchant'

export interface Warehouse {
  StockNO: string
  StockDesc: string
  Address: string
  IsDefault: Flag
  StoreID: string
}

/** Goods that came in together. An empty number and the two "no date" days are the goods' default batch. */
export interface BatchKey {
  GoodsID: string
  BatchNO: string
  ProduceDate: string
  ExpireDate: string
}

export interface Batch extends BatchKey {
  StockNO: string
  StockQty: number
  /** What one piece cost on average. */
  CostPrice: number
}

/** Why stock changed. */
export const STOCK_MOVE = {
  opening: 0,
  sale: 1,
  saleReturned: 2,
  purchase: 3,
  adjustment: 4,
  stockTake: 5,
  stockOut: 6,
  transferOut: 7,
  transferIn: 8,
  batchRenamed: 9,
  /** From a batch that came in to one that was below zero: those pieces were sold before they came. */
  soldEarly: 10,
} as const

/** One change of one batch; a batch holds what its changes add up to. */
export interface StockLogEntry extends BatchKey {
  LogID: string
  StockNO: string
  Type: (typeof STOCK_MOVE)[keyof typeof STOCK_MOVE]
  /** The document or order behind it, and its line. */
  RelPaperNO: string
  OrderIdx: number
  Qty: number
  AfterStockQty: number
  /** What was paid for one piece that came in, and what its batch cost otherwise. */
  CostPrice: number
  EmployeeID: string
  CreateDate: string
}

export interface StockLine extends BatchKey {
  /** Counted, taken out or moved; in an adjustment the stock that it sets. */
  Qty: number
  /** The book stock that the quantity was set against. */
  BeforeStockQty: number
  /** The last entry of the stock log when that stock was read. */
  BookLogID: string
  /** A transfer's stock in the receiving warehouse when it was sent. */
  ToStockQty?: number
  Memo: string
}

export type StockKind = 'adjust' | 'check' | 'out' | 'transfer'

export interface StockDocument {
  PaperNO: string
  kind: StockKind
  StockNO: string
  /** A transfer's other warehouse. */
  ToStockNO: string
  /** Adjustment: 1 goods returned by a customer, 2 by hand. Stock-out: 1 own use, 2 loss, 3 other. */
  Type: number
  /** Adjustment: 0 draft, 1 void, 2 approved. Others: 0 draft, 1 approved or sent, 2 completed. */
  Tag: 0 | 1 | 2
  Memo: string
  /** The refund, and its order, that an adjustment comes from. */
  RelPaperNO: string
  RelOrderPaperNO: string
  lines: StockLine[]
  CreateUser: string
  CreateDate: string
  ConfirmUser: string
  ConfirmDate: string
  InStockConfirmUser: string
  InStockConfirmDate: string
}

/** A batch that was given another number or other dates. */
export interface BatchChange {
  ModifyNO: string
  StockNO: string
  GoodsID: string
  OldBatchNO: string
  OldProduceDate: string
  OldExpireDate: string
  NewBatchNO: string
  NewProduceDate: string
  NewExpireDate: string
  StockQty: number
  EmployeeID: string
  CreateDate: string
}

export interface Supplier {
  SupplierNO: string
  SupplierDesc: string
  UserName: string
  Mobile: string
  Tel: string
  Address: string
}

export interface SupplierTerms {
  GoodsID: string
  SupplierNO: string
  SupplierGoodsNO: string
  PurchasePrice: number
  TaxRate: number
  /** 0 not set, 1 cash, 2 monthly, 3 on delivery, 4 on credit. */
  SettleType: number
  ShelfLife: number
  MinOrderQty: number
  LeadDays: number
  IsDefault: Flag
  IsEnabled: Flag
  Memo: string
}

export interface PurchaseLine extends BatchKey {
  Qty: number
  ReceiveQty: number
  Price: number
  Memo: string
}

export interface Purchase {
  PaperNO: string
  StockNO: string
  SupplierNO: string
  ChargeDay: string
  /** 0 open, 1 void, 2 received. */
  Tag: 0 | 1 | 2
  /** 0 draft, 1 sent, 2 delivered, 3 received. */
  Status: 0 | 1 | 2 | 3
  Memo: string
  lines: PurchaseLine[]
  CreateUser: string
  CreateDate: string
  ConfirmUser: string
  ConfirmDate: string
  /** From photographs of a delivery note; these are empty otherwise. */
  IsPhotoPurchase: Flag
  /** 0 idle, 1 running, 2 failed. */
  AIStatus: 0 | 1 | 2
  AIImages: string
  AIResult: string
}

export interface StockPart {
  warehouses: Warehouse[]
  batches: Batch[]
  stockLog: StockLogEntry[]
  stockDocuments: StockDocument[]
  batchChanges: BatchChange[]
  suppliers: Supplier[]
  supplierTerms: SupplierTerms[]
  purchases: Purchase[]
}

export const emptyStock = (): StockPart => ({
  warehouses: [],
  batches: [],
  stockLog: [],
  stockDocuments: [],
  batchChanges: [],
  suppliers: [],
  supplierTerms: [],
  purchases: [],
})
