import type { Tone } from '@/controls/layout/StatusTag.vue'
import { isCode } from '@/core/values/codes'
import { hasFailedRecognition, isReceived, isRecognising } from '../purchaseRules'
import type { PurchaseRow } from '../purchases'

export const isPhotoPurchase = ({ IsPhotoPurchase, AIStatus, AIImages }: PurchaseRow) =>
  isCode(IsPhotoPurchase, 1) || Number(AIStatus) > 0 || !!AIImages?.trim()

const isDraft = ({ Tag, TagDesc }: PurchaseRow) => !Number(Tag) || TagDesc === '草稿'

/** Only such a draft can be deleted: it is not sent, and its photos are not being read. */
export const isDraftPending = (row: PurchaseRow) => isDraft(row) && !Number(row.Status) && !isRecognising(row)

/** The pictures of a purchase from photos, and the goods that are not matched yet, would be lost in a merge. */
export const canBeMerged = (row: PurchaseRow) => isDraftPending(row) && !isPhotoPurchase(row)

export const ALL_STATES = '-1'

export const inState = (rows: PurchaseRow[], state: string) =>
  state === ALL_STATES ? rows : rows.filter(({ Tag }) => isCode(Tag ?? 0, state))

/** The ticked drafts as they are now, in the order of ticking. Those that can't be merged any more drop out. */
export const tickedDrafts = (ticked: string[], rows: PurchaseRow[]) =>
  ticked.flatMap((PaperNO) => rows.find((row) => row.PaperNO === PaperNO && canBeMerged(row)) ?? [])

/** Returns why these drafts can't be merged, or `undefined` if they can. */
export function mergeFault(drafts: PurchaseRow[]) {
  const differIn = (field: 'SupplierNO' | 'StockNO') => new Set(drafts.map((row) => String(row[field] ?? ''))).size > 1
  if (drafts.length < 2) return 'mergeSelectTwo'
  if (differIn('SupplierNO')) return 'mergeSameSupplier'
  if (differIn('StockNO')) return 'mergeSameStock'
}

const STATES = [
  { name: 'draft', tone: 'warning' },
  { name: 'tagPending', tone: 'theme' },
  { name: 'stockedIn', tone: 'success' },
] as const

type TagName = (typeof STATES)[number]['name'] | 'tagUnknown' | 'photo' | 'generating' | 'generateFailed'

/** The tags of a card. The backend's own words come before the app's. */
export function tagsOf(row: PurchaseRow, textOf: (name: TagName) => string) {
  const tag = (name: TagName, tone: Tone) => ({ text: textOf(name), tone })
  const { name, tone } = STATES[Number(row.Tag ?? 0)] ?? { name: 'tagUnknown', tone: 'success' }
  const state = { text: row.TagDesc || textOf(name), tone }
  const photo = isPhotoPurchase(row) ? [tag('photo', 'neutral')] : []
  if (!isReceived(row) && isRecognising(row)) return [...photo, tag('generating', 'theme'), state]
  if (!isReceived(row) && hasFailedRecognition(row)) return [...photo, tag('generateFailed', 'danger'), state]
  return [...photo, row.StatusDesc ? { text: row.StatusDesc, tone: 'theme' as const } : state]
}
