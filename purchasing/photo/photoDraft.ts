import type { Tone } from '@/controls/layout/StatusTag.vue'
import type { TextKey } from '@/core/language/textKeys'
import { percentUnescape, writePictures } from '@/core/values/percentEscape'
import { parseJsonField } from '@/core/values/records'
import { isSame, mergeFields, type Versions } from '@/core/values/versions'
import { hasFailedRecognition, isReceived, isRecognising, isVoided } from '../purchaseRules'
import { buildAIResultRows, canBeReceived, normalizeGoodsRow, rebuildAIResult } from './photoLines'
import type { PhotoLine, PhotoPurchasePaper, PhotoPurchaseRecord } from './photoPurchases'

/** A purchase from photos as the page holds it. */
export interface PhotoDraft extends PhotoPurchasePaper {
  pictures: string[]
  lines: PhotoLine[]
}

/** Reads a JSON list, escaped or not. Any other text is the address of one picture. */
export function readAIImages(text: string | null | undefined): string[] {
  if (!text?.trim()) return []
  const list = [text, percentUnescape(text)].map(parseJsonField).find(Array.isArray)
  return list ? list.filter(Boolean).map(String) : [text]
}

export const draftOf = ({ $1, ...paper }: PhotoPurchaseRecord): PhotoDraft => ({
  ...paper,
  Memo: paper.Memo ?? '',
  ChargeDay: paper.ChargeDay?.slice(0, 10) ?? '',
  pictures: readAIImages(paper.AIImages),
  lines: ($1 ?? []).map(normalizeGoodsRow),
})

export const paperOf = ({ pictures, lines, ...paper }: PhotoDraft): PhotoPurchasePaper => ({
  ...paper,
  AIImages: writePictures(pictures),
  AIResult: rebuildAIResult(paper.AIResult, lines),
})

/** The lines are those of the delivery note, so each has the same place on every phone. */
export function mergePhotoDrafts({ opened, edited, stored }: Versions<PhotoDraft>): PhotoDraft {
  const merged = mergeFields({ opened, edited, stored })
  const isDiscarded = opened.lines.length > 0 && !edited.lines.length
  if (isDiscarded || !isSame(merged.pictures, stored.pictures)) return { ...merged, lines: edited.lines }
  const lines = stored.lines.map((line, place) => {
    const [before, typed] = [opened.lines[place], edited.lines[place]]
    return before && typed ? mergeFields({ opened: before, edited: typed, stored: line }) : line
  })
  return { ...merged, lines }
}

/** What a save sends of the fields that the page shows. */
export const savedFields = ({ StockNO, SupplierNO, ChargeDay, Memo, pictures, lines }: PhotoDraft) => ({
  ...{ StockNO, SupplierNO, ChargeDay, Memo, pictures },
  rows: buildAIResultRows(lines),
})

/** The stored result goes too, or the next save would bring the lines back. */
export function discardLines(draft: PhotoDraft) {
  draft.lines = []
  draft.AIResult = ''
}

export const canChange = (paper: PhotoPurchasePaper) => !isReceived(paper) && !isVoided(paper) && !isRecognising(paper)

export const canStockIn = (draft: PhotoDraft) =>
  canChange(draft) && !Number(draft.Tag) && !Number(draft.AIStatus) && draft.lines.length > 0

export function statusOf(draft: PhotoDraft) {
  const status = <Key extends TextKey>(text: Key, tone: Tone) => ({ text, tone })
  if (isReceived(draft)) return status('purchase.stockedIn', 'success')
  if (isVoided(draft)) return status('purchase.voided', 'danger')
  if (isRecognising(draft)) return status('purchase.generating', 'theme')
  if (hasFailedRecognition(draft)) return status('purchase.generateFailed', 'danger')
  if (draft.lines.length) return status('purchase.photoGenerated', 'success')
  return status(draft.pictures.length ? 'purchase.photoPending' : 'purchase.draft', 'warning')
}

/** Returns why the purchase can't be saved, or `undefined` if it can. */
export function formFault(draft: PhotoDraft) {
  if (isRecognising(draft)) return 'purchase.aiGeneratingViewOnly'
  if (!canChange(draft)) return 'purchase.docCompletedNoAction'
  if (!draft.StockNO) return 'purchase.requireStock'
  if (!draft.SupplierNO) return 'purchase.requireSupplier'
  if (!draft.pictures.length) return 'purchase.requireUploadImages'
}

/** Returns why the purchase can't be received, or `undefined` if it can. */
export function stockInFault(draft: PhotoDraft) {
  const fault = formFault(draft)
  if (fault) return fault
  if (!canStockIn(draft)) return 'purchase.requireStockInDetails'
  if (!draft.lines.every(canBeReceived)) return 'purchase.requireGoodsNameAndQty'
}
