/*
 * Tests how stored fees become a draft, how the draft is flattened into the lists that are posted,
 * and which unnamed rule is reported first. The cases build a draft with `feeDraft` and pass it on
 * to `feeForm` or `findUnnamed`, so the defaults set on loading are covered as well.
 */
import { expect, it } from 'vitest'
import { feeDraft, feeForm, findUnnamed } from './feeRules'
import type { StoredFee } from './fees'

const fee = (FeeType: StoredFee['FeeType'], FeeDesc = '', more: Partial<StoredFee> = {}) => ({
  FeeType,
  FeeDesc,
  ...more,
})

it.each([
  {
    what: 'no rules as empty lists',
    fees: [],
    sent: { CateringFee1Desc: [], CateringFee2Fee: [], CateringFee4Idx: [], DistributionKM: 20, DistributionDay: 0 },
  },
  {
    what: 'each kind in its own lists, in order',
    fees: [fee(1, 'Ride', { Fee: 5.5, LEAmount: 60 }), fee('2', 'Bag'), fee(1, 'Box', { Fee: 1, RuleType: '2' })],
    sent: {
      CateringFee1Desc: ['Ride', 'Box'],
      CateringFee1Fee: [5.5, 1],
      CateringFee1RuleType: [1, 2],
      CateringFee1LEAmount: [60, 0],
      CateringFee1Idx: [0, 1],
      CateringFee2Desc: ['Bag'],
    },
  },
  {
    what: 'no rules of an unknown kind',
    fees: [fee(3, 'Other')],
    sent: { CateringFee1Desc: [], CateringFee2Desc: [], CateringFee4Desc: [] },
  },
  { what: 'the hidden section', fees: [fee(4, 'Post', { Fee: 8 })], sent: { CateringFee4Fee: [8] } },
  { what: 'a name from the other field', fees: [fee(2, '', { Desc: 'Bag' })], sent: { CateringFee2Desc: ['Bag'] } },
  {
    what: 'emptied amounts as 0',
    fees: [fee(1, ' Ride ', { Fee: '', LEAmount: '' })],
    sent: { CateringFee1Desc: ['Ride'], CateringFee1Fee: [0], CateringFee1LEAmount: [0] },
  },
])('sends $what', ({ fees, sent }) => {
  // Fields of the form that a case leaves out are not compared, but a list that it names must
  // match in full.
  expect(feeForm(feeDraft({ Type: 0 }, fees), 'S1')).toMatchObject(sent)
})

it('sends the store record back, without its result sets and under the id of the page', () => {
  // The stored distance of 0 must survive, because the default of 20 is only for a missing value.
  const store = { StoreID: 'other', Tel: '123', DistributionDay: '2', DistributionKM: 0, $1: [{}] }
  const form = feeForm(feeDraft(store, []), 'S1')
  expect(form).toMatchObject({ StoreID: 'S1', Tel: '123', DistributionDay: 2, DistributionKM: 0 })
  expect(form).not.toHaveProperty('$1')
})

// Sections are searched in screen order, not in the order of the fees. In the first case the
// unnamed pickup fee comes first, yet the blank delivery fee after 'Ride' is reported, at position
// 2.
it.each([
  { Type: 0, fees: [fee(2), fee(1, 'Ride'), fee(1, ' '), fee(1)], unnamed: ['CateringFee1', 2] },
  { Type: 0, fees: [fee(1, 'Ride'), fee(2)], unnamed: ['CateringFee2', 1] },
  { Type: 0, fees: [fee(4)], unnamed: undefined },
  { Type: '1', fees: [fee(1), fee(4)], unnamed: ['CateringFee4', 1] },
])('finds the first shown rule without a name: $unnamed', ({ Type, fees, unnamed }) => {
  const found = findUnnamed(feeDraft({ Type }, fees))
  expect(found && [found.section.key, found.position]).toEqual(unnamed)
})
