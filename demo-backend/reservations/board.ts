/*
 * Answers two staff queries: a store's appointments over a range of days, and what the board needs
 * to draw one day. Both take their appointments from `beginningOn`, so they agree on which ones
 * belong to a day: the day of the start counts. The board's answer also derives its columns and
 * its latest end from those appointments.
 */
import type { ReserveEmployee, ReserveRecord, ReserveStoreInfo } from '@/reservations/board/reserves'
import { isSame } from '../filters'
import { REST, ROLE, type MerchantData, type Reservation } from '../model'
import { answerObject, answerQuery, Refusal } from '../server'
import { settingOf } from '../settings/settings'
import { employeeName } from '../staff/names'

/** An appointment as the lists send it. */
export function reserveRow(data: MerchantData, reservation: Reservation): ReserveRecord {
  const { members, services } = data
  const { PaperNO, EmployeeID, MemberID, BegDate, EndDate, Consume, Cash, Memo, Type, Tag } = reservation
  // An id without a matching service gives an empty list, which `flatMap` drops. The ids and
  // descriptions joined below therefore keep the same order and count.
  const booked = reservation.services.flatMap((id) => services.find(({ ProjectID }) => ProjectID === id) ?? [])
  return {
    ...{ PaperNO, EmployeeID, MemberID, BegDate, EndDate, Consume, Cash, Memo, Type, Tag },
    EmployeeName: employeeName(data, EmployeeID),
    UserName: members.find((member) => member.MemberID === MemberID)?.UserName ?? reservation.UserName,
    ProjectID: booked.map(({ ProjectID }) => ProjectID).join(','),
    ProjectDesc: booked.map(({ ProjectDesc }) => ProjectDesc).join(','),
  }
}

/** A store's appointments that begin on the days from `first` to `last`, earliest first. */
function beginningOn({ reservations }: MerchantData, StoreID: unknown, first: string, last = first) {
  // `filter` makes a new array, so the sort does not reorder the stored reservations.
  return reservations
    .filter((reservation) => {
      const day = reservation.BegDate.slice(0, 10)
      return isSame(reservation.StoreID, StoreID) && day >= first && day <= last
    })
    .sort((a, b) => a.BegDate.localeCompare(b.BegDate))
}

answerQuery<ReserveRecord>('APP_ReserveList', 'staff', ({ StoreID, BegDate, EndDate }, data) =>
  beginningOn(data, StoreID, BegDate, EndDate).map((reservation) => reserveRow(data, reservation)),
)

/** Whoever has an appointment that day gets a column, even after leaving: else the appointment would show nowhere. */
function columnsOf(data: MerchantData, StoreID: string, day: string, booked: Reservation[]): ReserveEmployee[] {
  // An employee without a rest shift on this day and in this store counts as working.
  const resting = data.shiftAssignments.filter(
    (shift) => shift.StoreID === StoreID && shift.ChargeDay === day && shift.ScheduleNO === REST,
  )
  const isIn = (rows: { EmployeeID: string }[], id: string) => rows.some(({ EmployeeID }) => EmployeeID === id)
  const employees = data.employees
    .filter(
      ({ EmployeeID, IsReserve, Tag, StoreIDS }) =>
        (IsReserve && Tag === 0 && StoreIDS.includes(StoreID)) || isIn(booked, EmployeeID),
    )
    .sort((a, b) => Number(a.RoleID === ROLE.owner) - Number(b.RoleID === ROLE.owner)) // owners are seldom booked
    .map(({ EmployeeID, UserName }) => ({ EmployeeID, UserName, IsRest: isIn(resting, EmployeeID) ? 1 : 0 }))
  // Appointments without an employee have an empty EmployeeID, and this last column is the one
  // that matches them.
  return [...employees, { EmployeeID: '', UserName: '未指定', IsRest: 0 }]
}

answerObject<ReserveStoreInfo>('APP_ReserveStoreInfo', 'staff', ({ StoreID, CurrentDay }, data) => {
  const store = data.stores.find((store) => isSame(store.StoreID, StoreID))
  if (!store) throw new Refusal('This store is not known.')
  const booked = beginningOn(data, StoreID, CurrentDay)
  // An appointment that ends on a later day fills this one up to 23:59. For 2024-03-01, an end at
  // 00:30 on 2024-03-02 would otherwise count as 00:30 and sort before an end at 18:00. The last
  // text after sorting becomes `LastDateTime`, which is empty on a day without appointments.
  const ends = booked.map(({ EndDate }) => (EndDate.startsWith(CurrentDay) ? EndDate.slice(11, 16) : '23:59'))
  return {
    ReserveBegTime: store.ReserveBegTime,
    ReserveEndTime: store.ReserveEndTime,
    ReserveTime: settingOf(data, 'ReserveTime'),
    LastDateTime: ends.sort().at(-1) ?? '',
    $1: columnsOf(data, store.StoreID, CurrentDay, booked),
  }
})
