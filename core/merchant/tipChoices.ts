import { readAmount, type Amount } from '../values/money'

export interface TipChoice {
  /** Above 0, with two decimals at most. */
  SaleCommission: number
  /** 1 a fixed amount, 2 a percentage of at most 100. */
  SaleCommissionType: 1 | 2
}

/** Returns `null` if the choice is invalid. */
export function normalizeTipChoice(choice?: { SaleCommission: Amount; SaleCommissionType: number } | null) {
  const type = choice?.SaleCommissionType
  if (type !== 1 && type !== 2) return null
  const value = readAmount(choice?.SaleCommission)
  if (value.lte(0) || (type === 2 && value.gt(100))) return null
  return { SaleCommission: value.toDecimalPlaces(2).toNumber(), SaleCommissionType: type } satisfies TipChoice
}

/** Reads the merchant's quick tips, stored as `10,1☷12.5,2`. A value alone is a percentage. */
export function parseTipChoiceString(text: unknown) {
  const choices = new Map<string, TipChoice>()
  if (typeof text !== 'string') return []
  for (const piece of text.split('☷')) {
    const [value, type = '2', ...surplus] = piece.split(',')
    const choice = normalizeTipChoice({ SaleCommission: value, SaleCommissionType: Number(type) })
    if (!choice || surplus.length) continue
    const key = `${choice.SaleCommissionType} ${choice.SaleCommission}`
    if (!choices.has(key)) choices.set(key, choice)
  }
  return [...choices.values()]
}
