import Decimal from 'decimal.js'
import { floorToCents, readAmount, type Amount } from '@/core/values/money'
import { isCode, type Code } from '@/core/values/codes'
import { STATIONS, type CommissionField, type LineCommission, type LinePay, type OrderLine } from '../order/orderValue'

// Catalogue items, gifts and packages store their rates on different scales, so formulas that look alike here
// differ on purpose.

const ONE = new Decimal(1)
const NONE = new Decimal(0)

const isPerPiece = (type: Code | undefined) => isCode(type, 1, 3)
const isPercentage = (type: Code | undefined) => isCode(type, 2, 4)

interface Formulas {
  percentage: (rate: Decimal) => Decimal
  perPiece: (rate: Decimal) => Decimal
}

/** Sets a total by the formula of its type. If there is no formula for the type, the total is left unchanged. */
function earn(
  own: LineCommission,
  total: CommissionField,
  type: Code | undefined,
  rate: Amount,
  by: Partial<Formulas>,
) {
  const formula = isPercentage(type) ? by.percentage : isPerPiece(type) ? by.perPiece : undefined
  if (formula) own[total] = floorToCents(formula(readAmount(rate)))
}

/** The catalogue's rates: 0.05 is 5 per cent, or 5.00 for each piece. */
const byCatalogue = (base: Decimal, pieces: Decimal): Formulas => ({
  percentage: (rate) => base.times(rate),
  perPiece: (rate) => rate.times(100).times(pieces),
})

/** The rates for uses of a package: 30 is 30 per cent of what a use is worth, or 30.00 for each use. */
const byUse = (worth: Decimal, uses: Decimal): Formulas => ({
  percentage: (rate) => worth.times(rate).times(0.01).times(uses),
  perPiece: (rate) => rate.times(uses),
})

/** Returns the cost that is deducted before a percentage: a share of the base (type 4), or an amount (type 3). */
function costOf({ origCostCommission, origCostCommissionType }: LineCommission, base: Decimal, pieces = ONE) {
  const cost = readAmount(origCostCommission)
  if (cost.gt(0) && isCode(origCostCommissionType, 4)) return base.times(cost).times(0.01)
  return cost.gt(0) && isCode(origCostCommissionType, 3) ? cost.times(pieces) : NONE
}

const earnSale = (own: LineCommission, by: Formulas) =>
  earn(own, 'saleCommission', own.saleCommissionType, own.origSaleCommission, by)

/** Goods have a separate rate when a card pays for them, even if it pays only a part. */
function earnGoodsSale(own: LineCommission, isPaidByCard: boolean, by: Formulas) {
  const { debitCardSaleCommissionType: cardType, origDebitCardSaleCommission: cardRate } = own
  // The line shows and posts the type that was applied, so remember the original type for payment in money.
  own.origSaleCommissionType ??= own.saleCommissionType
  const isByCard = isPaidByCard && (isPerPiece(cardType) || isPercentage(cardType))
  own.saleCommissionType = isByCard ? cardType : own.origSaleCommissionType
  earn(own, 'saleCommission', own.saleCommissionType, isByCard ? cardRate : own.origSaleCommission, by)
}

/**
 * The catalogue gives each kind of employee an amount for one piece at its own price, not a rate. A percentage therefore
 * scales that amount by what is really paid.
 */
function earnSaleByKind(own: LineCommission, paid: Decimal, cataloguePrice: Decimal, pieces: Decimal) {
  for (const p of STATIONS) {
    earn(own, `saleCommission${p}`, own[`saleCommissionType${p}`], own[`origSaleCommission${p}`], {
      percentage: (amount) => (cataloguePrice.isZero() ? NONE : amount.times(paid).div(cataloguePrice)),
      perPiece: (amount) => amount.times(pieces),
    })
  }
}

function earnWorkByStation(own: LineCommission, by: Formulas) {
  for (const p of STATIONS) {
    earn(own, `workCommission${p}`, own[`origWorkCommissionType${p}`], own[`origWorkCommission${p}`], by)
    const assignType = own[`origAssignWorkCommissionType${p}`]
    earn(own, `assignWorkCommission${p}`, assignType, own[`origAssignWorkCommission${p}`], by)
  }
}

function earnServiceWork(own: LineCommission, by: Formulas) {
  earn(own, 'workCommission', own.workCommissionType, own.origWorkCommission, by)
  earn(own, 'assignWorkCommission', own.assignWorkCommissionType, own.origAssignWorkCommission, by)
}

function earnByPackageUse(own: LineCommission, isByStation: boolean, extracharge: Amount, uses: Decimal) {
  const credit = readAmount(own.origLEWorkCommission)
  const laterCredit = readAmount(own.origGEWorkCommission)
  const worth = credit.gt(0) ? credit.minus(costOf(own, credit)) : NONE
  const laterWorth = isCode(own.origCostCommissionType, 4) ? laterCredit.minus(costOf(own, laterCredit)) : laterCredit

  own.geWorkCommission = floorToCents(laterWorth.times(readAmount(own.origWorkCommission)).times(0.01))
  own.extWorkCommission = floorToCents(readAmount(extracharge).times(readAmount(own.origExtWorkCommission)))

  if (isByStation) earnWorkByStation(own, byUse(worth, uses))
  else if (isPerPiece(own.workCommissionType)) {
    own.workCommission = own.assignWorkCommission = floorToCents(credit.times(uses))
  } else {
    const { percentage } = byUse(worth, ONE)
    own.workCommission = floorToCents(percentage(readAmount(own.origWorkCommission)))
    own.assignWorkCommission = floorToCents(percentage(readAmount(own.origAssignWorkCommission)))
  }
}

/** Calculates a line's total commissions from the rates in `own` and from how it is paid, and writes them to `own`. */
export function calcLineCommission(
  own: LineCommission,
  line: OrderLine,
  pay: LinePay | undefined,
  isByStation: boolean,
) {
  const qty = readAmount(line.qty)
  const cash = readAmount(pay?.cash)
  const consume = readAmount(pay?.consume)
  const paid = cash.plus(consume)

  switch (line.type) {
    case 'package_service':
    case 'package_goods':
      earnSale(own, byCatalogue(paid.minus(costOf(own, paid, qty)), qty))
      break
    case 'service': {
      const formulas = byCatalogue(paid.minus(costOf(own, paid, qty)), qty)
      earnSale(own, formulas)
      if (isByStation) earnWorkByStation(own, formulas)
      else earnServiceWork(own, formulas)
      break
    }
    case 'goods':
      earnGoodsSale(own, consume.gt(0), byCatalogue(paid.minus(costOf(own, paid, qty)), qty))
      break
    case 'debitcard':
    case 'times': {
      const pieces = line.type === 'times' ? qty : ONE
      earnSale(own, byCatalogue(paid.minus(floorToCents(costOf(own, paid))), pieces))
      earnSaleByKind(own, paid, readAmount(line.total), pieces)
      break
    }
    case 'debitcard_consume_times':
      // What a card pays for was credited when the card was sold.
      own.saleCommission = 0
      if (cash.isZero()) break
      earn(own, 'saleCommission', own.saleCommissionType, own.origSaleCommission, {
        percentage: (rate) => cash.minus(costOf(own, cash)).times(rate).times(0.01).times(qty),
      })
      break
    case 'give_service':
      // A gift has no price to take a percentage of, so keep the amount that the backend calculated.
      earn(own, 'workCommission', own.workCommissionType, own.origWorkCommission, {
        perPiece: (rate) => rate.times(qty),
      })
      own.extWorkCommission = readAmount(line.extracharge).times(readAmount(own.origExtWorkCommission)).toNumber()
      break
    case 'times_service':
      earnByPackageUse(own, isByStation, line.extracharge, qty)
      break
    case 'times_goods':
      own.saleCommission = 0
  }
}
