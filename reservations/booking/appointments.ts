import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import { RESERVE_TAG } from '../board/reserveRules'
import type { ReserveRecord } from '../board/reserves'
import { termsOf, type AppointmentDraft, type AppointmentTerms } from './appointmentDraft'

export interface NewAppointment extends AppointmentTerms {
  StoreID: Code
  /** Without one, the appointment is the signed-in employee's. */
  EmployeeID?: Code
  MemberID?: Code
  UserName?: string
  Mobile?: string
}

export interface AppointmentTimes {
  PaperNO: Code
  BegDate: string
  EndDate: string
}

type Customer = Pick<NewAppointment, 'MemberID' | 'UserName' | 'Mobile'>

const member = ({ MemberID, UserName }: AppointmentDraft): Customer => ({ MemberID, UserName, Mobile: '' })
const guest = ({ UserName, Mobile }: AppointmentDraft): Customer => ({ UserName, Mobile })

// These are bookings, so that a retry after a lost answer does not make a second appointment.
function newAppointment(name: string, draft: AppointmentDraft, people: Customer & { EmployeeID?: Code }) {
  const form: NewAppointment = { ...people, ...termsOf(draft), StoreID: currentSession().storeID }
  return booking(name, form)
}

export const bookMember = (draft: AppointmentDraft) =>
  newAppointment('App_V2Role1MemberReserve', draft, { ...member(draft), EmployeeID: draft.EmployeeID })

export const bookGuest = (draft: AppointmentDraft) =>
  newAppointment('App_V2Role1OutsiderReserve', draft, { ...guest(draft), EmployeeID: draft.EmployeeID })

export const bookOwnMember = (draft: AppointmentDraft) => newAppointment('App_V2MemberReserve', draft, member(draft))

export const bookOwnGuest = (draft: AppointmentDraft) =>
  newAppointment('App_V2MemberOutsiderReserve', draft, guest(draft))

export const bookArrival = (draft: AppointmentDraft) =>
  newAppointment('App_V2MemberReserve', draft, { MemberID: draft.MemberID })

/** Fields that are left out stay as they are. */
export interface AppointmentChange extends AppointmentTimes, Partial<Omit<AppointmentTerms, keyof AppointmentTimes>> {
  /** Sent when the employee changes too, so that the backend checks the new time against the right person's day. */
  EmployeeID?: Code
}

export const changeAppointment = (change: AppointmentChange) => $frame.postBusiness('App_V2MemberReserveModify', change)

export const reassignAppointment = (change: AppointmentTimes & { EmployeeID: Code }) =>
  $frame.postBusiness('PC_ReserveModify', change)

export const completeAppointment = (PaperNO: Code) =>
  $frame.postBusiness('PC_ReserveModifyStatus', { PaperNO, Tag: RESERVE_TAG.completed })

export const deleteAppointment = (PaperNO: Code) => $frame.postBusiness('App_V2MemberReserveDel', { PaperNO })

/** The signed-in employee's appointments, both days included. */
export const listOwnAppointments = async (BegDate: string, EndDate = BegDate) =>
  (await $frame.getStdQueryData<ReserveRecord>('App_V2EmpReserveList', { BegDate, EndDate })).StdQuery ?? []
