/*
 * Calculates the commission of each order line from what was paid, the quantity and the line's
 * rates, then gives the line's employees equal shares. The formula is chosen by line type and
 * returns just the fields it sets. These are merged into the line's commission record, and the
 * fields that the table lists for that type are then divided. All results are written into the
 * order that was passed in. The formulas read rates and rate types, not earlier results, so a
 * second run doesn't compound them.
 */
import Decimal from 'decimal.js'
import { readAmount } from '@/core/values/money'
import { isCode } from '@/core/values/codes'
import type {
  CommissionField,
  LineCommission,
  LinePay,
  LineType,
  OrderConfirmValue,
  OrderLine,
} from '../order/orderValue'
import { toCents } from '../order/totals'

// The older commission rules, without work stations and costs.

const isPercentage = (type: unknown) => isCode(type, 2, 4)

/**
 * A field that `earnedBy` sets but this table omits stays on the line alone. A type without an
 * entry leaves its employees' shares untouched.
 */
const SHARED: Partial<Record<LineType, CommissionField[]>> = {
  service: ['workCommission', 'assignWorkCommission', 'extWorkCommission'],
  goods: ['saleCommission'],
  times: ['saleCommission'],
  debitcard: ['saleCommission'],
  times_goods: ['saleCommission'],
  debitcard_consume_times: ['saleCommission'],
  give_service: ['workCommission', 'extWorkCommission'],
  times_service: ['workCommission', 'geWorkCommission', 'extWorkCommission'],
}

function earnedBy(key: string, line: OrderLine, pay: LinePay | undefined, own: LineCommission): LineCommission {
  const qty = readAmount(line.qty)
  const cash = readAmount(pay?.cash)
  const paid = cash.plus(readAmount(pay?.consume))
  const sale = readAmount(own.origSaleCommission)
  // Used where the rate isn't a percentage: a rate of 0.05 and a quantity of 2 give 0.05 × 100 × 2
  // = 10.
  const perPiece = toCents(sale.times(100).times(qty))
  const surcharge = readAmount(line.extracharge).times(readAmount(own.origExtWorkCommission))

  switch (line.type) {
    case 'service': {
      const draw = pay?.consumeBalance?.consumeList.find(({ contentID }) => contentID === key.split('_')[2])
      const work = (type: unknown, rate: Decimal) => {
        if (!isPercentage(type)) return toCents(rate.times(qty))
        const earned = toCents(paid.times(rate))
        // The discount is a factor on the rounded amount: 100 paid at 0.4 earns 40, and a factor
        // of 0.5 makes that 20.
        return draw ? toCents(earned.times(readAmount(draw.workCommissionDiscount))) : earned
      }
      return {
        workCommission: work(own.workCommissionType, readAmount(own.origWorkCommission)),
        assignWorkCommission: work(own.assignWorkCommissionType, readAmount(own.origAssignWorkCommission)),
        ...(!isPercentage(own.workCommissionType) && { extWorkCommission: toCents(surcharge) }),
      }
    }
    case 'goods':
      return { saleCommission: isPercentage(own.saleCommissionType) ? paid.times(sale) : perPiece }
    case 'debitcard':
      return { saleCommission: paid.times(sale) }
    case 'times':
      return { saleCommission: isPercentage(own.saleCommissionType) ? toCents(paid.times(sale)) : perPiece }
    case 'debitcard_consume_times':
      if (cash.isZero() || !isPercentage(own.saleCommissionType)) return {}
      // The rate counts in hundredths here, unlike in the other percentage cases: 200 in cash at a
      // rate of 5 earns 200 × 5 × 0.01 = 10 for one piece.
      return { saleCommission: toCents(cash.times(sale).times(0.01).times(qty)) }
    case 'give_service':
      return {
        extWorkCommission: toCents(surcharge),
        // A gift has no price to take a percentage of.
        ...(!isPercentage(own.workCommissionType) && {
          workCommission: toCents(readAmount(own.origWorkCommission).times(qty)),
        }),
      }
    case 'times_service':
      return {
        extWorkCommission: surcharge,
        workCommission: readAmount(own.origLEWorkCommission).times(isPercentage(own.workCommissionType) ? cash : qty),
        geWorkCommission: readAmount(own.origGEWorkCommission).times(
          isPercentage(own.geWorkCommissionType) ? cash : qty,
        ),
      }
    case 'times_goods':
      return { saleCommission: 0 }
    default:
      return {}
  }
}

/**
 * A separate constructor keeps this precision out of other Decimal arithmetic. The default of 20
 * significant digits is too few for 100 / 3 with 20 decimal places, which takes 22.
 */
const Exact = Decimal.clone({ precision: 40 })

/** Works out what each line earns, and shares it equally, without cutting the shares to cents. */
export function calcOlderCommission({ data, data_pay, commission, employee }: OrderConfirmValue) {
  for (const [key, line] of Object.entries(data)) {
    const own = (commission[key] ??= {})
    // Must come before the sharing, which reads the merged amounts. Fields that a case leaves out
    // keep their value and are still shared.
    Object.assign(own, earnedBy(key, line, data_pay[key], own))
    const entries = Object.values(employee[key] ?? {})
    for (const field of SHARED[line.type] ?? []) {
      // Without employees this divides by 0, which gives Infinity or NaN instead of throwing, and
      // the loop below stores nothing.
      const share = new Exact(readAmount(own[field])).div(entries.length).toDecimalPlaces(20)
      for (const entry of entries) entry[field] = share
    }
  }
}
