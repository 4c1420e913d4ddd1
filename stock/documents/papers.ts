import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { booking } from '@/core/booking/booking'
import { logFailure } from '@/core/ui/failures'
import { isCode, type Code } from '@/core/values/codes'
import type { Warehouse } from '../warehouses/warehouses'
import { buildPostData, type PaperKind, type StockPaper } from './paperKinds'
import type { GoodsBatch, StockPaperLine, StoredLine } from './paperLines'

export type StoredPaper = Omit<StockPaper, 'UpdateFlag'> & { $1?: StoredLine[] | null }

export type SaveReply = Partial<Pick<StockPaper, 'PaperNO' | 'StoreID' | 'ToStoreID'>> | null

/** Without a `StoreID`, the warehouses of every store. */
export async function findWarehouses({ backend }: PaperKind, filter: { StoreID?: Code; StockDesc: string }) {
  const parameters = { ...filter, start: 0, length: 100000 }
  return (await $frame.getStdQueryData<Warehouse>(backend.warehouses, parameters)).StdQuery
}

/** The name is only shown, so the document opens without it if the query fails. */
async function fillStockDesc(kind: PaperKind, paper: StoredPaper) {
  const found = await findWarehouses(kind, { StoreID: currentSession().storeID, StockDesc: '' }).catch(logFailure)
  paper.StockDesc = found?.find(({ StockNO }) => isCode(StockNO, paper.StockNO))?.StockDesc ?? ''
}

export async function loadPaper(kind: PaperKind, PaperNO: string) {
  const StoreID = kind.name === 'transfer' ? currentSession().storeID : undefined
  const paper = await $frame.getDataObjectData<StoredPaper>(kind.backend.load, { PaperNO, StoreID })
  if (!paper) throw new Error(`The backend returned no document ${PaperNO}.`)
  if (kind.name === 'adjust' && paper.StockNO && !paper.StockDesc) await fillStockDesc(kind, paper)
  return paper
}

/** `GoodsDesc` is a search text or a scanned code. */
export async function findBatches(
  kind: PaperKind,
  paper: StockPaper,
  GoodsDesc: string,
  start: number,
  length: number,
) {
  const parameters = { StockNO: paper.StockNO, GoodsDesc, ...kind.goodsFilter?.(paper), start, length }
  return (await $frame.getStdQueryData<GoodsBatch>(kind.backend.goods, parameters)).StdQuery
}

export const saveBooking = (kind: PaperKind, paper: StockPaper, lines: StockPaperLine[]) =>
  booking<SaveReply>(kind.backend.modify, buildPostData(kind, paper, lines, currentSession()))

export const approvalBooking = (kind: PaperKind, paper: StockPaper) =>
  booking(kind.backend.approve, kind.approvalForm(paper, currentSession()))

export const inApprovalBooking = (paper: StockPaper) => booking('APP_StockTransInCheck', paper)

export const deletionBooking = (kind: PaperKind, paper: StockPaper) =>
  booking(kind.backend.modify, {
    UpdateFlag: 'D',
    PaperNO: paper.PaperNO,
    ...kind.deleteFields(paper, currentSession()),
  })
