/*
 * Checks which entries keep a top-up from being saved, and that changing its amount resets the
 * payment to cash before the form is built.
 */
import { expect, it } from 'vitest'
import { isPaidInFull } from '@/checkout/payment/paySplit'
import { payInCash, type TopUp } from '@/checkout/payment/topUp'
import { findTopUpFault, topUpForm } from './topUp'

const topUpOf = (changes: Partial<TopUp>): TopUp => ({
  DebitAmount: 500,
  ProjectDiscount: 100,
  GoodsDiscount: 100,
  pay: { amount: 0, xianjin: 0, qrcode: 0 },
  ...changes,
})

// An empty amount is a fault, but an empty or zero discount is accepted.
it.each<[Partial<TopUp>, string | undefined]>([
  [{}, undefined],
  [{ DebitAmount: '' }, 'rechargePositive'],
  [{ ProjectDiscount: '', GoodsDiscount: 0 }, undefined],
  [{ ProjectDiscount: '100.5' }, 'serviceDiscountAllowed'],
  [{ GoodsDiscount: -1 }, 'goodsDiscountAllowed'],
])('%o: %s', (changes, fault) => expect(findTopUpFault(topUpOf(changes))).toBe(fault))

it('starts anew in cash with every amount, but for the own methods', () => {
  const topUp = topUpOf({ DebitAmount: '300', pay: { amount: 500, xianjin: 200, qrcode: 250, Pay2: 50 } })
  payInCash(topUp)
  expect(isPaidInFull(topUp.pay)).toBe(false)
  // Until here 300 in cash and 50 by `Pay2` stand against an amount of 300. Clearing `Pay2`
  // settles it, and the form sends it as 0.
  topUp.pay.Pay2 = ''
  expect(isPaidInFull(topUp.pay)).toBe(true)
  expect(topUpForm(topUp, { MemberID: 'M', StoreID: 1 })).toEqual({
    ...{ MemberID: 'M', StoreID: 1, Amount: 300, xianjin: 300, qrcode: 0, Pay2: 0 },
    ...{ ProjectDiscount: 100, GoodsDiscount: 100 },
  })
})
