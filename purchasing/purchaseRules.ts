import { isCode } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import type { PurchaseState } from './purchases'

export const isReceived = ({ Tag, Status }: PurchaseState) => isCode(Tag, 2) || isCode(Status, 3)

export const isVoided = ({ Tag }: PurchaseState) => isCode(Tag, 1)

export const isRecognising = ({ AIStatus }: PurchaseState) => isCode(AIStatus, 1)

export const hasFailedRecognition = ({ AIStatus }: PurchaseState) => isCode(AIStatus, 2)

/** A purchase price has up to four decimals, and an average price has more: 12.5, 0.335, 7.6667. */
export const PRICE_DECIMALS = 4
export const shortPrice = (price: Amount) => readAmount(price).toDecimalPlaces(PRICE_DECIMALS).toFixed()

/** "Code A-12 · Barcode 690…". A fact without a value is left out together with its label. */
export const codesLine = (...facts: Array<[label: string, value: string | null | undefined]>) =>
  facts.flatMap(([label, value]) => (value ? `${label}\u00a0${value}`.trim() : [])).join(' · ')
