/*
 * Handles the staff's appointments and the reminders to call members back. Posted values pass
 * through small helpers that check them or look up the stored record, and a `Refusal` thrown there
 * stops the post. New appointments all go through `add`, and changes of time or employee through
 * `moved`; both build the complete appointment before anything is stored. Booking and reminders
 * meet in `data.reminders`, which a booking without a name clears for its member.
 */
import { findConflict, spanOf } from '@/reservations/board/reserveRules'
import type { ReserveMove, ReserveRecord } from '@/reservations/board/reserves'
import { dateTimeText } from '@/reservations/board/wallClock'
import type { AppointmentTerms } from '@/reservations/booking/appointmentDraft'
import type { AppointmentChange, AppointmentTimes, NewAppointment } from '@/reservations/booking/appointments'
import type { BookableService } from '@/reservations/booking/services'
import type { NextReminder, ReminderNote } from '@/reservations/reminders/reminders'
import { requireStore } from '../access'
import { isSame } from '../filters'
import { sentNumbersOf, sentOf } from '../forms'
import { appointmentsFrom, isRemindedBy } from '../ledger/duties'
import { RESERVATION, SALE, type MerchantData, type Reservation } from '../model'
import { newPaperNO } from '../numbers'
import { answerPost, answerQuery, Gone, Refusal, type Caller } from '../server'
import { NO_EXPIRY_DATE, storeTime } from '../storeTime'
import { reserveRow } from './board'

const BOOKED_BY_STAFF = 1

// Whoever is at the shop's phone may choose any service. `IsReserve` is for customers who book online.
answerQuery<BookableService>('App_V2ReserveService', 'staff', (_parameters, { services, categories }) =>
  categories.flatMap(({ CateNO, CateDesc }) =>
    services
      .filter((service) => service.CateNO === CateNO && service.SaleTag === SALE.on)
      .map(({ ProjectID, ProjectDesc, Minute }) => ({
        ...{ RowID: `service_${ProjectID}`, ProjectID, ProjectDesc, Minute },
        ...{ CateNO, CateDesc },
      })),
  ),
)

// The list is tied to the signed-in employee; an EmployeeID in the query is not read.
answerQuery<ReserveRecord>('App_V2EmpReserveList', 'staff', ({ BegDate, EndDate }, data, { employee }) =>
  appointmentsFrom(data, { EmployeeID: employee.EmployeeID }, BegDate, EndDate)
    .sort((a, b) => a.BegDate.localeCompare(b.BegDate))
    .map((reservation) => reserveRow(data, reservation)),
)

function timesOf(form: Pick<AppointmentTimes, 'BegDate' | 'EndDate'>) {
  const { begin, end } = spanOf(form)
  // Written as a negation because a comparison with NaN is false: a time that yields NaN is
  // refused here, while `end < begin` would let it pass. An end equal to the start is accepted.
  if (!(end >= begin)) throw new Refusal('The appointment needs a start, and an end that is not before it.')
  // Stored times carry seconds, so 10:30 becomes 10:30:00.
  return { BegDate: `${dateTimeText(begin)}:00`, EndDate: `${dateTimeText(end)}:00` }
}

/** The amounts, notes and services, as far as they were sent. */
function detailsOf(form: Partial<AppointmentTerms>, data: MerchantData): Partial<Reservation> {
  const amounts = sentNumbersOf(form, ['Consume', 'Cash'])
  if (Object.values(amounts).some((amount) => amount < 0)) throw new Refusal('An amount cannot be negative.')
  // An unsent list stays undefined and keeps the stored services, while an empty list is kept and
  // clears them.
  const services = form.ProjectID?.map(String)
  if (services?.some((id) => !data.services.some(({ ProjectID }) => ProjectID === id))) {
    throw new Refusal('One of the services does not exist any more.')
  }
  // Fields that were not sent must be absent, not undefined, because callers spread this result
  // over stored values or defaults.
  return { ...amounts, ...sentOf(form, ['Memo']), ...(services && { services }) }
}

function findMember({ members }: MerchantData, id: unknown) {
  const member = members.find(({ MemberID }) => isSame(MemberID, id))
  if (!member) throw new Refusal('This member does not exist.')
  return member
}

/** The app sends a member's name and number as one text, so both are taken from the member's record. */
function memberOf(form: NewAppointment, data: MerchantData) {
  const { MemberID, UserName, Mobile } = findMember(data, form.MemberID)
  return { MemberID, UserName, Mobile }
}

function guestOf({ UserName = '', Mobile = '' }: NewAppointment) {
  if (!UserName.trim()) throw new Refusal('Enter the name of the guest.')
  // With an empty MemberID, `reserveRow` finds no member and shows the name stored here.
  return { MemberID: '', UserName: UserName.trim(), Mobile }
}

/** An empty id leaves the appointment without an employee. */
function employeeOf({ employees }: MerchantData, id: unknown) {
  if (isSame(id, '')) return ''
  const employee = employees.find(({ EmployeeID }) => isSame(EmployeeID, id))
  if (!employee) throw new Refusal('This employee does not exist.')
  return employee.EmployeeID
}

function requireFree({ reservations }: MerchantData, wanted: Reservation) {
  // A cancelled appointment takes up nobody's time, so it skips the search and can be moved
  // anywhere.
  const other = wanted.Tag !== RESERVATION.cancelled && findConflict(reservations, wanted)
  if (!other) return
  throw new Refusal(`This employee is booked from ${other.BegDate.slice(11, 16)} to ${other.EndDate.slice(11, 16)}.`)
}

type Customer = Pick<Reservation, 'MemberID' | 'UserName' | 'Mobile'>

/** Without an `EmployeeID`, employees book their own time, and may book it twice: the app has warned them. */
function add(form: NewAppointment, customer: Customer, data: MerchantData, caller: Caller) {
  // If no store matches the sent id, the caller's own is used. The right to the store is checked
  // before anything is added.
  const store = data.stores.find(({ StoreID }) => isSame(StoreID, form.StoreID)) ?? caller.store
  requireStore(caller, store)
  const CreateDate = storeTime(store)
  // Later spreads win: the defaults for services, amounts and memo give way to whatever
  // `detailsOf` found in the form.
  const reservation: Reservation = {
    ...{ PaperNO: newPaperNO(data, CreateDate), StoreID: store.StoreID, CreateDate },
    ...{ services: [], Consume: 0, Cash: 0, Memo: '', Type: BOOKED_BY_STAFF, Tag: RESERVATION.awaiting },
    EmployeeID: employeeOf(data, form.EmployeeID ?? caller.employee.EmployeeID),
    ...customer,
    ...timesOf(form),
    ...detailsOf(form, data),
  }
  // The check depends on whether an EmployeeID was sent, not on who gets the appointment. It comes
  // before the push, so a refused booking is not stored.
  if (form.EmployeeID !== undefined) requireFree(data, reservation)
  data.reservations.push(reservation)
  return { PaperNO: reservation.PaperNO }
}

/**
 * This removes the reminders of all employees for the member, not just the caller's.
 */
function dropReminders(data: MerchantData, MemberID: string) {
  data.reminders = data.reminders.filter((reminder) => reminder.MemberID !== MemberID)
}

// Unlike `App_V2MemberReserve`, this post leaves the member's reminders alone.
answerPost<NewAppointment>('App_V2Role1MemberReserve', 'staff', (form, data, caller) =>
  add(form, memberOf(form, data), data, caller),
)

answerPost<NewAppointment>('App_V2MemberReserve', 'staff', (form, data, caller) => {
  const member = memberOf(form, data)
  // `add` must come before the reminders are dropped: if it refuses the booking, the member stays
  // on the list.
  const reply = add(form, member, data, caller)
  // Without a name, the appointment is the outcome of a reminder.
  if (form.UserName === undefined) dropReminders(data, member.MemberID)
  return reply
})

for (const name of ['App_V2Role1OutsiderReserve', 'App_V2MemberOutsiderReserve']) {
  answerPost<NewAppointment>(name, 'staff', (form, data, caller) => add(form, guestOf(form), data, caller))
}

function findReservation({ reservations }: MerchantData, caller: Caller, id: unknown) {
  const reservation = reservations.find(({ PaperNO }) => isSame(PaperNO, id))
  if (!reservation) throw new Gone('This appointment does not exist any more.')
  requireStore(caller, reservation)
  return reservation
}

/**
 * Both sides go through `timesOf`, so a posted 10:30 and a stored 10:30:00 give the same text.
 * Comparing the raw values would take every such post for a move.
 */
const slotOf = (reservation: Reservation) => {
  const { BegDate, EndDate } = timesOf(reservation)
  return [reservation.EmployeeID, BegDate, EndDate].join()
}

/**
 * The appointment at its new time, and with its new employee if one is sent. One that stays where it is may overlap
 * others: it was let in as it is, and can still take a note.
 */
function moved(reservation: Reservation, form: ReserveMove, data: MerchantData) {
  // An unsent employee keeps the present one, while an empty id takes the employee off the
  // appointment.
  const EmployeeID = form.EmployeeID === undefined ? reservation.EmployeeID : employeeOf(data, form.EmployeeID)
  const wanted = { ...reservation, ...timesOf(form), EmployeeID }
  if (slotOf(wanted) !== slotOf(reservation)) requireFree(data, wanted)
  // This is a copy; the stored appointment changes when the caller assigns it.
  return wanted
}

answerPost<AppointmentChange>('App_V2MemberReserveModify', 'staff', (form, data, caller) => {
  const reservation = findReservation(data, caller, form.PaperNO)
  // `moved` and `detailsOf` are both evaluated before `Object.assign` writes. A negative amount or
  // an unknown service therefore refuses the whole change, the new time included.
  Object.assign(reservation, moved(reservation, form, data), detailsOf(form, data))
})

// These posts change just the time and the employee. Amounts, memo or services in the form are not
// read.
for (const name of ['PC_ReserveModify', 'APP_ReserveModify']) {
  answerPost<ReserveMove>(name, 'staff', (form, data, caller) => {
    const reservation = findReservation(data, caller, form.PaperNO)
    Object.assign(reservation, moved(reservation, form, data))
  })
}

answerPost<Pick<ReserveRecord, 'PaperNO' | 'Tag'>>('PC_ReserveModifyStatus', 'staff', (form, data, caller) => {
  const reservation = findReservation(data, caller, form.PaperNO)
  // The model's own constant is stored instead of the sent value, so the strict comparisons with
  // `RESERVATION` keep working whatever type was posted.
  const Tag = Object.values(RESERVATION).find((state) => isSame(state, form.Tag))
  if (Tag === undefined) throw new Refusal('This state is not known.')
  const hasEnded = reservation.Tag === RESERVATION.cancelled || reservation.Tag === RESERVATION.completed
  // An ended appointment accepts its own state once more, so a repeated post succeeds, but it
  // takes no other.
  if (hasEnded && Tag !== reservation.Tag) throw new Refusal('This appointment is completed or cancelled already.')
  reservation.Tag = Tag
})

answerPost<Pick<ReserveRecord, 'PaperNO'>>('App_V2MemberReserveDel', 'staff', ({ PaperNO }, data, caller) => {
  // `findReservation` throws when nothing matches, so `indexOf` cannot give -1 here, which would
  // make `splice` remove the last appointment.
  data.reservations.splice(data.reservations.indexOf(findReservation(data, caller, PaperNO)), 1)
})

/** Each employee has one open reminder of a member. The latest outcome decides until when the member isn't listed as due. */
function remindOn({ MemberID, RemindDate, RemindMemo }: NextReminder, data: MerchantData, EmployeeID: string) {
  if (!/^\d{4}-\d\d-\d\d$/.test(RemindDate)) throw new Refusal('Choose the day of the next reminder.')
  const ofMember = data.reminders.filter((reminder) => reminder.MemberID === MemberID)
  // The mark is taken from colleagues' reminders too, so that the one pushed below is the member's
  // only reminder with `pauses`.
  for (const reminder of ofMember) delete reminder.pauses
  const own = ofMember.filter((reminder) => isRemindedBy(data, EmployeeID, reminder))
  // The employee's earlier reminder makes way for the new one, while colleagues keep theirs with
  // their date and memo.
  data.reminders = data.reminders.filter((reminder) => !own.includes(reminder))
  data.reminders.push({ MemberID: String(MemberID), EmployeeID, RemindDate, RemindMemo, pauses: true })
}

answerPost<NextReminder>('App_V2MemberNextReserve', 'staff', (form, data, { employee }) => {
  const { MemberID } = findMember(data, form.MemberID)
  // The id from the member's record overrides the sent one, because reminders are compared by
  // `===`.
  remindOn({ ...form, MemberID }, data, employee.EmployeeID)
})

answerPost<ReminderNote>('App_V2MemberNoReserve', 'staff', (form, data, { employee }) => {
  const { MemberID } = findMember(data, form.MemberID)
  // All reminders go first and the new one is added afterwards; the other way round, it would be
  // dropped as well. `NO_EXPIRY_DATE` has to fit the day pattern that `remindOn` checks.
  dropReminders(data, MemberID)
  remindOn({ ...form, MemberID, RemindDate: NO_EXPIRY_DATE }, data, employee.EmployeeID)
})
