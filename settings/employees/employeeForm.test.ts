/*
 * Tests the way from a loaded employee record through the form to the payload that is saved, for
 * existing and new employees. It also covers the choice of login account and the merge of an edit
 * with a newer stored state. `savedUnchanged` opens and saves without an edit, so its cases show
 * what a plain save normalizes, fills in or keeps.
 */
import { expect, it } from 'vitest'
import { employeeForm, employeePayload, loginAccount, mergeEmployees } from './employeeForm'
import { newEmployeeForm, type EmployeeRecord } from './employeeForm'
import { EDITED_RIGHTS } from './employeeRights'

const $1 = [
  { StoreID: 7, StoreDesc: 'North' },
  { StoreID: 8, StoreDesc: 'South' },
]

/**
 * Passing an id makes this an update, so the account comes from the record and the password is
 * sent empty.
 */
const savedUnchanged = (record: EmployeeRecord) => employeePayload(employeeForm(record), 'mobile', 'E1')

// A right counts only at its exact granting value. `ViewMobile` 1 and `ReturnOrder` 2 are
// therefore saved as 0, while `ViewMobile` 2 is kept.
it.each<[EmployeeRecord, object]>([
  [{}, { RoleID: 3, Tag: 0, IsReserve: 1, ReserveCount: 0, Memo: '', HeadimgUrl: undefined, SaleBonusNO: undefined }],
  [
    { RoleID: '6', Tag: '2', IsReserve: 0, ViewAllMember: 1 },
    { RoleID: 6, Tag: 2, IsReserve: 0, ViewAllMember: 1 },
  ],
  [
    { ViewMobile: 2, Track: '2', ViewCostPrice: '1' },
    { ViewMobile: 2, Track: 2, ViewCostPrice: 1, Power: [1, 2, 19] },
  ],
  [
    { ViewMobile: 1, ReturnOrder: 2 },
    { ViewMobile: 0, ReturnOrder: 0, Power: [] },
  ],
  [
    { WorkStation1: 0, WorkStation3: '1' },
    { WorkStation: [3], WorkStation1: 0, WorkStation2: 0, WorkStation3: 1 },
  ],
  [
    { ItemBonusNO: 'B3', WorkBonusNO: 'B2', SaleBonusNO: '' },
    { ItemsBonusNO: 'B3', WorkBonusNO: 'B2', SaleBonusNO: undefined },
  ],
  [
    { $1, $2: [{ StoreID: '8' }] },
    { StoreIDS: [8], Stores: [8], $1: [], $2: [] },
  ],
  [{ HeadimgUrl: '/a.png' }, { HeadimgUrl: '/a.png' }],
  [{ Mail: 'a@b.example' }, { UpdateFlag: 'U', EmployeeID: 'E1', Mail: 'a@b.example', Mobile: '', Password: '' }],
])('saves %o as %o', (record, payload) => {
  expect(savedUnchanged(record)).toMatchObject(payload)
})

it.each(EDITED_RIGHTS)('keeps $flag and grants nothing with it', ({ flag, granted }) => {
  const payload = savedUnchanged({ [flag]: granted })
  // Checks the whole table, so a wrong number shared by two rights would show up as a second flag.
  expect(EDITED_RIGHTS.filter((right) => payload[right.flag]).map((right) => right.flag)).toEqual([flag])
  expect(payload[flag]).toBe(granted)
})

it.each([
  ['mobile', '13811112222', { Mobile: '13811112222', SmsLogNO: 'L1', Mail: '', MailLogNO: '' }],
  ['mail', ' New@Shop.Example ', { Mail: 'new@shop.example', MailLogNO: 'L1', Mobile: '', SmsLogNO: '' }],
] as const)('hires a technician for the first store by %s', (channel, account, contact) => {
  const newAccount = { account, logNO: 'L1', ValidateCode: '1234' }
  // The default `RoleID` of 1 must not win: a new employee starts as a technician, role 3.
  const form = { ...newEmployeeForm({ $1, RoleID: 1 }), newAccount, Password: 'secret1' }
  const job = { RoleID: 3, Tag: 0, StoreID: 7, StoreIDS: [7] }
  expect(employeePayload(form, channel)).toMatchObject({
    UpdateFlag: 'I',
    ...job,
    ...contact,
    ValidateCode: '1234',
    Password: 'secret1',
  })
})

it.each([
  [{ Mobile: '138', Mail: 'a@b.example' }, 'mobile', '138'],
  [{ Mobile: '138', Mail: 'a@b.example' }, 'mail', 'a@b.example'],
  [{ Mobile: '', Mail: 'a@b.example' }, 'mobile', 'a@b.example'],
  [{ Mobile: '138' }, 'mail', '138'],
] as const)('the login of %o for a merchant who uses %s is %s', (employee, channel, account) => {
  expect(loginAccount(employee, channel)).toBe(account)
})

it('brings no right, store or plan back that a colleague has taken away', () => {
  const record = { $1, $2: [{ StoreID: 7 }, { StoreID: 8 }], ViewMobile: 2, ReturnOrder: 1, SaleBonusNO: 'B1' }
  const opened = employeeForm(record)
  const edited = { ...opened, UserName: 'Jo', StoreIDS: [8], Power: [...opened.Power, 19] }
  // Meanwhile the colleague has removed store 8 and right 12 and changed the plan and the status.
  const stored = employeeForm({ ...record, $2: [{ StoreID: 7 }], ReturnOrder: 0, SaleBonusNO: 'B2', Tag: 2 })
  const merged = employeePayload(mergeEmployees({ opened, edited, stored }), 'mobile', 'E1')
  // `opened` had stores 7 and 8 and rights 1 and 12. The edit dropped store 7 and the colleague
  // store 8, so none is left. Right 12 stays away although the edited form still holds it, and the
  // added 19 is kept.
  expect(merged).toMatchObject({ UserName: 'Jo', Tag: 2, StoreIDS: [], Power: [1, 19], SaleBonusNO: 'B2' })
})
