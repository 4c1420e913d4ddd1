/*
 * Checks which log entries open an order and which watermark a balance change gets. Codes come as
 * numbers and as texts, and both must count alike.
 */
import { expect, it } from 'vitest'
import { balanceChangeLook, packageUseLook } from './logLooks'

// Type 9 stands for an unknown type, which is treated like a redemption.
it.each([
  { Type: 1, hasOrder: true, watermark: 'memberCore004.debit.recharge' },
  { Type: 2, hasOrder: true, watermark: undefined },
  { Type: '3', hasOrder: false, watermark: 'memberCore004.debit.cancelled' },
  { Type: 4, hasOrder: false, watermark: 'memberCore004.debit.cancelled' },
  { Type: 9, hasOrder: true, watermark: undefined },
])('a balance change of type $Type opens its order: $hasOrder', ({ Type, hasOrder, watermark }) => {
  const look = balanceChangeLook({ Type, TypeDesc: '' })
  expect([look.hasOrder, look.watermark]).toEqual([hasOrder, watermark])
})

it.each([
  [1, true],
  [2, false],
  ['2', false],
  [3, true],
])('a package use with the tag %j opens its order: %s', (Tag, hasOrder) => {
  expect(packageUseLook({ Tag, TagDesc: '' }).hasOrder).toBe(hasOrder)
})
