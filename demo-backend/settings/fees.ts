import type { StoredFee } from '@/settings/delivery/fees'
import { cents } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf, sentNumbersOf } from '../forms'
import type { FeeRule } from '../model'
import { answerPost, answerQuery, Refusal } from '../server'
import { findStore } from './stores'

/** How many kilometres a store delivers when its field is emptied. */
const USUAL_DISTANCE = 20

answerQuery<StoredFee>('StoreCateringFee', 'staff', ({ StoreID }, { feeRules }) =>
  feeRules.filter((rule) => isSame(rule.StoreID, StoreID)),
)

// The post carries the whole store record, which may be out of date. Only the delivery terms are taken from it.
answerPost('StoreCateringFeeModify', 'manager', (form, data) => {
  const store = findStore(data, form.StoreID)
  const terms = sentNumbersOf(form, ['DistributionOrderAmount', 'DistributionKM', 'DistributionDay'])
  const rules = ([1, 2, 4] as const).flatMap((FeeType) =>
    rowsOf(form, ['Desc', 'Fee', 'RuleType', 'LEAmount'], `CateringFee${FeeType}`).map((row): FeeRule => ({
      StoreID: store.StoreID,
      FeeType,
      FeeDesc: String(row.Desc ?? ''),
      Fee: cents(numberOf(row.Fee)),
      RuleType: isSame(row.RuleType, 2) ? 2 : 1,
      LEAmount: cents(numberOf(row.LEAmount)),
    })),
  )
  if (form.DistributionKM === '') terms.DistributionKM = USUAL_DISTANCE
  const numbers = [...Object.values(terms), ...rules.flatMap(({ Fee, LEAmount }) => [Fee, LEAmount])]
  if (numbers.some((value) => value < 0)) throw new Refusal('Fees, amounts and distances cannot be negative.')
  Object.assign(store, terms)
  data.feeRules = [...data.feeRules.filter(({ StoreID }) => StoreID !== store.StoreID), ...rules]
})
