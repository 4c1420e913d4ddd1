import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'
import { toCents } from '../order/totals'

/** 1: what is to be paid, in per cent; 2: money off. */
export type DiscountType = 1 | 2

export interface Discount {
  type: DiscountType
  value: Amount
}

/** Returns the value of a discount type that takes nothing off. */
export const noDiscount = (type: DiscountType) => (type === 1 ? 100 : 0)

/** Returns the discounted amount, not rounded to cents. */
export const discounted = (base: Amount, { type, value }: Discount) =>
  type === 1
    ? readAmount(base).times(readAmount(value)).div(100)
    : Decimal.max(0, readAmount(base).minus(readAmount(value)))

export const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', '.', '0', 'delete'] as const
export type Key = (typeof KEYS)[number]

/** Returns the value after a key press. The discount never exceeds the whole amount. */
export function typeDiscount({ type, value }: Discount, key: Key, base: Amount) {
  const typed = String(value ?? '')
  if (key === 'delete') return typed.slice(0, -1) || String(noDiscount(type))
  const most = type === 1 ? new Decimal(100) : readAmount(base)
  const isMost = typed !== '' && readAmount(typed).equals(most)
  if (key === '.') {
    if (typed.includes('.')) return typed
    if (type === 1) return typed === '' || isMost ? typed : `${typed}.`
    return typed === '' || isMost ? '0.' : `${typed}.`
  }
  const next = typed === '0' || isMost ? key : typed + key
  if (readAmount(next).lte(most)) return next
  return type === 1 ? '100' : toCents(most).toFixed(2)
}
