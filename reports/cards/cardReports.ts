/*
 * Loads the summaries of five card reports and the records behind them. `NAMES` turns a kind into
 * its two backend queries. Money kinds differ in field names and result sets, which
 * `listCardMoney` evens out into `amount`, `count` and `average`; uses kinds instead get their
 * services and goods nested under each card. Both summaries end in `resultOf`, while
 * `listCardRecords` returns bare rows.
 */
import { $frame } from '@/core/backend/frame'
import { isCode, type Code } from '@/core/values/codes'
import { toNumber, type Amount } from '@/core/values/money'
import { averageOf } from '../frame/reportNumbers'
import { resultOf, type ListQuery, type ListScope, type ReportQuery } from '../frame/reportQuery'

/**
 * The split decides which summary loader accepts a kind: `listCardMoney` takes these,
 * `listCardUses` the other two.
 */
export type MoneyKind = 'debitcardBuy' | 'timesBuy' | 'debitcardConsume'
export type UsesKind = 'timesConsume' | 'giftConsume'
export type CardKind = MoneyKind | UsesKind

export type CardScope = ListScope & { CardID?: Code; CardDesc?: string }

const NAMES = {
  debitcardBuy: { summary: 'APP_ReportDebitCardSale', list: 'APP_ReportMemberDebitcardBuyList' },
  timesBuy: { summary: 'APP_ReportTimesCateSale', list: 'APP_ReportMemberTimesBuyList' },
  debitcardConsume: { summary: 'APP_ReportDebitCardConsume', list: 'APP_ReportMemberDebitcardConsumeList' },
  timesConsume: { summary: 'APP_ReportTimesConsume', list: 'APP_ReportMemberTimesConsumeList' },
  giftConsume: { summary: 'APP_ReportGiftConsume', list: 'APP_ReportMemberGiftConsume' },
}

export interface CardRow {
  RowID?: Code
  CardID?: Code
  CardDesc?: string
}

export interface CardSales {
  TotalSalePrice?: Amount
  Qtys?: Amount
  RowsCount?: number
  $2?: Array<CardRow & { Qtys: Amount; SumPrice: Amount; AvgPrice?: Amount }>
}

export interface CardPayments {
  TotalConsume?: Amount
  Qtys?: Amount
  RowsCount?: number
  $1?: Array<CardRow & { Qtys: Amount; TotalConsume: Amount; AvgConsume?: Amount }>
}

/**
 * Keeps the row's own fields and adds numbers under common names. With an amount of "100", a
 * `Qtys` of 4 and no average sent, `average` is 25. A sent average of 0 is worked out anew as
 * well.
 */
const moneyOf = (row: CardRow & { Qtys: Amount }, amount: Amount, average: Amount) => ({
  ...row,
  count: toNumber(row.Qtys),
  amount: toNumber(amount),
  average: averageOf(amount, row.Qtys, average),
})

export type CardMoney = ReturnType<typeof moneyOf>

/** The money that came in for each card or was paid with it, in one shape for sales and payments. */
export async function listCardMoney(kind: MoneyKind, query: ReportQuery) {
  // The type joins both reply shapes, but a reply is read as one of them, chosen by `kind` below.
  const reply = await $frame.getDataObjectData<CardSales & CardPayments>(NAMES[kind].summary, query)
  const [amount, rows] =
    kind === 'debitcardConsume'
      ? [reply.TotalConsume, reply.$1?.map((row) => moneyOf(row, row.TotalConsume, row.AvgConsume))]
      : [reply.TotalSalePrice, reply.$2?.map((row) => moneyOf(row, row.SumPrice, row.AvgPrice))]
  // The totals are rebuilt under the same names as the rows, but stay as the backend sent them,
  // without `toNumber`.
  return resultOf({ amount, count: reply.Qtys, RowsCount: reply.RowsCount }, rows)
}

export interface CardUses {
  TotalConsume?: Amount
  CardCount?: Amount
  RowsCount?: number
  $1?: Array<CardRow & { CardName?: string; TotalConsume: Amount }>
  /** The services and goods that were used, for the cards of `$1`. */
  $2?: Array<{ CardID?: Code; ContentType?: Code; ContentID?: Code; RelContentDesc?: string; TotalConsume: Amount }>
}

/**
 * One card of `$1` together with its own entries from `$2`.
 */
export type UsedCard = NonNullable<CardUses['$1']>[number] & { projects: NonNullable<CardUses['$2']> }

export async function listCardUses(kind: UsesKind, query: ReportQuery) {
  const reply = await $frame.getDataObjectData<CardUses>(NAMES[kind].summary, query)
  // Each card searches the whole of `$2` for its `CardID`. Without `$2` it gets an empty
  // `projects`; without `$1` there are no cards at all, and `resultOf` makes that an empty list.
  const cards = reply.$1?.map((card): UsedCard => ({
    ...card,
    projects: reply.$2?.filter(({ CardID }) => isCode(CardID ?? '', card.CardID ?? '')) ?? [],
  }))
  return resultOf(reply, cards)
}

/** One sale of a card, one payment with it, or one use of it. */
export interface CardRecord extends Omit<CardRow, 'CardID'> {
  PaperNO?: string
  RelPaperNO?: string
  /** 2: a use without an order. */
  Tag?: Code
  ChargeDay?: string
  CreateDate?: string
  CreateTime?: string
  MemberID: Code
  MemberName?: string
  UserName?: string
  Mobile?: string
  Mobile2?: string
  EmpUserName?: string
  RelContentDesc?: string
  ItemDesc?: string
  ContentDesc?: string
  SalePrice?: Amount
  ConsumeAmount?: Amount
  Number?: Amount
}

/**
 * Only the rows are passed on; whatever else the reply holds is dropped here.
 */
export const listCardRecords = async (kind: CardKind, query: ListQuery<{ CardID: Code }>) =>
  (await $frame.getStdQueryData<CardRecord>(NAMES[kind].list, query)).StdQuery
