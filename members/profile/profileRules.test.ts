/*
 * Checks the rules for adding and editing members: names, addresses, opening top-ups, posted
 * forms, owner choices and grade days. The functions run directly on small tables of cases,
 * without a page or a backend. Forms are compared with `toStrictEqual`, which also fails on a key
 * that is present but undefined.
 */
import { describe, expect, it } from 'vitest'
import type { TopUp } from '@/checkout/payment/topUp'
import { endsBeforeItBegins } from './grade'
import { isAbroad, isValidMail, nameToSave } from './identity'
import type { Profile } from './memberRecord'
import { blankMember, findOpeningFault, newMemberForm } from './newMember'
import { ownerOptions, profileForm } from './profile'

// A merchant without a country counts as one at home, and the country code may be in lower case.
it.each([
  ['US', true],
  ['cn', false],
  ['', false],
  [undefined, false],
])('a merchant in %s is abroad: %s', (country, abroad) => expect(isAbroad(country)).toBe(abroad))

// The second name also holds an ideographic space, which `\s` matches. The last two show that a
// stored name keeps its blank only while it is unedited.
it.each([
  { typed: ' Mary Ann Lee ', abroad: true, saved: 'Mary Ann Lee' },
  { typed: '王\u3000小 明', abroad: false, saved: '王小明' },
  { typed: 'Mary Lee', stored: 'Mary Lee', abroad: false, saved: 'Mary Lee' },
  { typed: 'Mary Li', stored: 'Mary Lee', abroad: false, saved: 'MaryLi' },
])('saves the name $typed as $saved', ({ typed, saved, ...options }) => expect(nameToSave(typed, options)).toBe(saved))

it.each([
  ['', true],
  ['a@b.c', true],
  [`${'a'.repeat(96)}@b.c`, true],
  [`${'a'.repeat(97)}@b.c`, false],
  ['@b.c', false],
  ['a@@b.c', false],
  ['a b@b.c', false],
  ['a@.c', false],
  ['a.b@c.', false],
])('the address "%s" is valid: %s', (mail, isValid) => expect(isValidMail(mail)).toBe(isValid))

describe('a new member', () => {
  // The base case is valid. It pays 0.3 as 0.1 and 0.2, whose plain floating-point sum is
  // 0.30000000000000004, so comparing that sum directly would refuse it.
  const topUpOf = (changes: Partial<TopUp>): TopUp => ({
    DebitAmount: 0.3,
    ProjectDiscount: 80,
    GoodsDiscount: '',
    pay: { amount: 0.3, xianjin: 0.1, qrcode: '', Pay2: 0.2 },
    ...changes,
  })

  // Rows with two faults fix the order of the checks. The payment must match exactly: 0.29 is too
  // little for 0.3, and 0.31 too much. In the last row 60 of 100 is paid, which is ignored because
  // there is no amount.
  it.each<[Partial<TopUp>, string | undefined]>([
    [{}, undefined],
    [{ DebitAmount: -1, ProjectDiscount: 101 }, 'debitInvalid'],
    [{ ProjectDiscount: 101, GoodsDiscount: -1 }, 'serviceDiscountInvalid'],
    [{ GoodsDiscount: -1 }, 'goodsDiscountInvalid'],
    [{ pay: { amount: 0.3, xianjin: 0.29, qrcode: 0 } }, 'paymentEqual'],
    [{ pay: { amount: 0.3, xianjin: 0.3, qrcode: 0, Pay1: 0.01 } }, 'paymentEqual'],
    [{ DebitAmount: '', pay: { amount: 100, xianjin: 60, qrcode: 0 } }, undefined],
  ])('with %j: %s', (changes, fault) => expect(findOpeningFault(topUpOf(changes))).toBe(fault))

  const empty = { MemberNO: '', UserName: '', Mobile: '', Birth: '', GradeNO: '', GradeDesc: '', PlateNum: '' }
  const noTopUp = { DebitAmount: 0, ProjectDiscount: 100, GoodsDiscount: 100 }
  // `topUpOf` leaves `GoodsDiscount` empty, which is posted as 100.
  const discounts = { ProjectDiscount: 80, GoodsDiscount: 100 }

  it.each([
    { name: 'in China', abroad: false, sent: noTopUp },
    { name: 'abroad', abroad: true, sent: { ...noTopUp, Mail: '' } },
    {
      name: 'with a top-up',
      abroad: false,
      topUp: topUpOf({}),
      sent: { ...discounts, DebitAmount: 0.3, xianjin: 0.1, qrcode: 0, Pay2: 0.2 },
    },
    {
      name: 'with a top-up that was cleared again',
      abroad: false,
      topUp: topUpOf({ DebitAmount: '' }),
      sent: { ...discounts, DebitAmount: 0, xianjin: 0, qrcode: 0, Pay2: 0 },
    },
  ])('is posted $name', ({ abroad, topUp, sent }) => {
    // At home the `Mail` key must be absent, not just undefined.
    expect(newMemberForm(blankMember(), { abroad, topUp, StoreID: 7 })).toStrictEqual({ ...empty, ...sent, StoreID: 7 })
  })
})

describe('a profile', () => {
  const kept = { MemberNO: 'VIP 1', UserName: 'Ann Lee', Mobile: '139 1', StoreID: 1, Memo: 'Tea' }
  // The name "Bo" must not be posted: the form's `EmpUserName` carries the 5 from `EmployeeID`.
  const profile: Profile = { ...kept, Mail: '', StoreDesc: 'East', EmployeeID: 5, EmpUserName: 'Bo', EmpStoreDesc: '' }

  it.each([
    { abroad: false, mail: {} },
    { abroad: true, mail: { Mail: '', UpdateMail: 1 } },
  ])('is posted with the owner’s id, and abroad ($abroad) with the address', ({ abroad, mail }) => {
    const form = profileForm(profile, { MemberID: 'M', abroad, storedName: 'Ann Lee' })
    expect(form).toStrictEqual({ ...kept, ...mail, MemberID: 'M', EmpUserName: 5 })
  })

  it('offers only stores with staff, and keeps namesakes apart', () => {
    // The index becomes the `StoreID`, so East is 0 and West is 1. Both employees belong to "1" as
    // a text, which has to match the number 1, and East drops out.
    const $1 = ['East', 'West'].map((StoreDesc, StoreID) => ({ StoreID, StoreDesc }))
    const $2 = [5, 6].map((EmployeeID) => ({ StoreID: '1', EmployeeID, UserName: 'Bo' }))
    const children = [5, 6].map((value) => ({ value, text: 'Bo' }))
    expect(ownerOptions({ $1, $2 })).toEqual([{ value: 1, text: 'West', children }])
  })
})

// Only the first ten characters count. In the second row, comparing the whole texts would put the
// end before the beginning.
it.each([
  ['2025-03-02', '2025-03-01', true],
  ['2025-03-02 00:00:00', '2025-03-02', false],
  ['2025-03-02', '', false],
  ['', '2025-03-01', false],
])('a grade from "%s" to "%s" ends too early: %s', (GradeBegDate, GradeEndDate, isRefused) => {
  expect(endsBeforeItBegins({ GradeBegDate, GradeEndDate })).toBe(isRefused)
})
