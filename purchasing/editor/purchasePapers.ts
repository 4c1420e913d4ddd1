/*
 * Connects the editor with the back end: it reads purchases and products and makes the bookings
 * that save, send, receive or delete a purchase. The route picks the names for loading, saving and
 * receiving. A save or a direct stock-in takes the data that `buildPostData` has put together,
 * while a receipt builds its own, smaller set.
 */
import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { booking } from '@/core/booking/booking'
import { deletionForm, readPurchase, type PurchasePaper, type SaveReply, type StoredPurchaseLine } from '../purchases'
import { lineColumns, receiptColumns, type PurchaseGoods, type PurchaseLine } from './purchaseLines'

/** A purchase is ordered first and received later, or received directly in one step. */
export type Route = 'order' | 'direct'

const BACKEND = {
  order: { load: 'APP_PurchaseDos', save: 'APP_PurchaseModify', receive: 'APP_PurchaseReceive' },
  direct: { load: 'APP_PurchaseDirectDos', save: 'APP_PurchaseDirectModify', receive: 'APP_PurchaseDirectReceive' },
}

const PAGE_OF_SCAN = { start: 0, length: 20 }

export type PurchaseRecord = PurchasePaper & { $1?: StoredPurchaseLine[] | null }

export type PurchaseForm = PurchasePaper & { UpdateFlag: 'I' | 'U' }

export const loadPurchase = (route: Route, PaperNO: string) =>
  readPurchase<PurchaseRecord>(BACKEND[route].load, PaperNO)

const queryGoods = async (query: object) =>
  (await $frame.getStdQueryData<PurchaseGoods>('APP_PurchaseInSelectGoodsStd', { ...query, Tag: 0 })).StdQuery

export const searchGoods = (StockNO: string, GoodsDesc: string, start: number, length: number) =>
  queryGoods({ StockNO, GoodsDesc, GoodsNO: '', start, length })

/**
 * The scanned code is sent both as name and as product number, and one page of 20 is asked for.
 */
export const findScannedGoods = (StockNO: string, code: string) =>
  queryGoods({ StockNO, GoodsDesc: code, GoodsNO: code, ...PAGE_OF_SCAN })

/**
 * Later parts win: the session's store replaces one in the form, and the line columns replace form
 * fields of the same name.
 */
export const buildPostData = (form: PurchaseForm, lines: PurchaseLine[], showsReceived: boolean) => ({
  ...form,
  StoreID: currentSession().storeID,
  ...lineColumns(lines, showsReceived),
})

type PostData = ReturnType<typeof buildPostData>

export const saveBooking = (route: Route, data: PostData) =>
  booking<SaveReply>(BACKEND[route].save, data, { showToast: false })

export const sendBooking = ({ PaperNO }: PurchaseForm) => booking('APP_PurchaseSend', { PaperNO })

/**
 * Sends just the paper number and what arrived, so prices and ordered quantities stay out of a
 * receipt.
 */
export const receiveBooking = (route: Route, { PaperNO }: PurchaseForm, lines: PurchaseLine[]) =>
  booking(BACKEND[route].receive, { PaperNO, ...receiptColumns(lines) })

export const directBooking = (data: PostData) => booking('APP_PurchaseDirectStockIn', data)

/**
 * Takes no route: a deletion goes through the save call of an order, with a form of its own.
 */
export const deletionBooking = ({ PaperNO, StockNO }: PurchaseForm) =>
  booking(BACKEND.order.save, deletionForm(PaperNO, StockNO))
