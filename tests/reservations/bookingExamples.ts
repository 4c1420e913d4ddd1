import { accounts } from '@/demo-backend/accounts'
import { addDays } from '@/demo-backend/storeTime'
import { ask, currentSession, type Examples, type Page, today } from '../support'

/** A member's appointment of the past month that is still open. */
async function openAppointment(page: Page) {
  const EndDate = await today(page)
  const { storeID } = await currentSession(page)
  const reserves = await ask(page, 'APP_ReserveList', {
    StoreID: storeID,
    BegDate: addDays(EndDate, -30),
    EndDate,
  })
  return reserves.find(({ Tag, MemberID, EmployeeID }) => Tag === 0 && MemberID && EmployeeID)!
}

async function takenSlot(page: Page) {
  const { EmployeeID, EmployeeName, BegDate } = await openAppointment(page)
  return { EmployeeID, EmployeeName, ReserveDate: BegDate.slice(0, 16) }
}

async function someMember(page: Page) {
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  return { MemberID: member!.MemberID, UserName: member!.UserName }
}

const { owner, employee } = accounts.salon

export const bookingExamples = {
  member_reserve_list: [
    { account: employee },
    { name: 'today', account: employee, params: { reserve_display_day: 1 } },
  ],
  member_reserve_member_reserve: { account: employee },
  member_reserve_next_time: { params: someMember },
  member_reserve_no_reserve: { params: someMember },
  member_reserve_outsider_reserve: { account: employee },
  member_reserve_reserve: { params: someMember },
  member_reserve_service: { account: owner, params: { Service: {} } },
  member_reserve_today: {},
  worker_role1_reserve_member_reserve: { account: owner, params: takenSlot },
  worker_role1_reserve_outsider_reserve: { account: owner },
  worker_role1_reserve_v2_detail: [
    { account: owner, params: async (page) => ({ reserve: await openAppointment(page) }) },
    { name: 'not found' },
  ],
} satisfies Examples
