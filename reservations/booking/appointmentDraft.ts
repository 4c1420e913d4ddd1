import Decimal from 'decimal.js'
import { isCode, type Code } from '@/core/values/codes'
import { floorToCents, readAmount, type Amount } from '@/core/values/money'
import type { ReserveRecord } from '../board/reserves'
import { dateTimeText, momentOf } from '../board/wallClock'
import type { ChosenService, ServiceChoice } from './services'

/** What the booking forms and the appointment's details edit. Each shows the fields that it needs. */
export interface AppointmentDraft {
  EmployeeID: Code
  EmployeeName: string
  MemberID: Code
  UserName: string
  Mobile: string
  /** "YYYY-MM-DD HH:mm" by the store's clock. Empty until a time is chosen. */
  BegDate: string
  Hour: Amount
  Consume: Amount
  Cash: Amount
  Memo: string
  Service: ServiceChoice
}

export const blankDraft = (given: Partial<AppointmentDraft> = {}): AppointmentDraft => ({
  EmployeeID: '',
  EmployeeName: '',
  MemberID: '',
  UserName: '',
  Mobile: '',
  BegDate: '',
  Hour: 1,
  Consume: 0,
  Cash: 0,
  Memo: '',
  Service: {},
  ...given,
})

/** Two decimals are enough to get the same whole minutes back. */
export const hoursOf = (minutes: number) => new Decimal(minutes).div(60).toDecimalPlaces(2).toNumber()

/** The length with which the appointment is stored. */
export const bookedMinutes = ({ Hour }: Pick<AppointmentDraft, 'Hour'>) =>
  Math.max(0, readAmount(Hour).times(60).toDecimalPlaces(0, Decimal.ROUND_HALF_UP).toNumber())

export const serviceMinutes = ({ Minute }: ChosenService) => Math.max(0, Number(Minute) || 0)

export const totalMinutes = (choice: ServiceChoice) =>
  Object.values(choice).reduce((total, service) => total + serviceMinutes(service), 0)

/** The fields that every booking and every change posts. */
export function termsOf(draft: AppointmentDraft) {
  const { BegDate, Consume, Cash, Memo, Service } = draft
  const start = momentOf(BegDate)
  return {
    BegDate: dateTimeText(start),
    EndDate: dateTimeText(start + bookedMinutes(draft)),
    Consume: floorToCents(Consume),
    Cash: floorToCents(Cash),
    Memo,
    ProjectID: Object.entries(Service)
      .map(([key, { ProjectID }]) => String(ProjectID || (key.split('_')[1] ?? '')))
      .filter(Boolean),
  }
}

export type AppointmentTerms = ReturnType<typeof termsOf>

/** An appointment lists its services' ids and names as two texts. `unnamed` stands in for missing names. */
function buildServiceFromReserve({ ProjectID, ProjectDesc }: Partial<ReserveRecord>, unnamed: string) {
  const split = (list?: Code | null) =>
    String(list ?? '')
      .split(',')
      .map((piece) => piece.trim())
  const names = split(ProjectDesc)
  const services = split(ProjectID)
    .filter(Boolean)
    .map((id, index) => ({
      RowID: `service_${id}`,
      ProjectID: id,
      ProjectDesc: names[index] || ProjectDesc || unnamed,
    }))
  return Object.fromEntries<ChosenService>(services.map((service) => [service.RowID, service]))
}

/** Fills in what the catalogue knows of the chosen services, above all their durations. */
export const withDurations = (choice: ServiceChoice, catalogue: ChosenService[]): ServiceChoice =>
  Object.fromEntries(
    Object.entries(choice).map(([key, service]) => [
      key,
      { ...service, ...catalogue.find(({ ProjectID }) => isCode(ProjectID, service.ProjectID)) },
    ]),
  )

export function draftOf(reserve: Partial<ReserveRecord> & { employeeName?: string }, unnamedService: string) {
  const start = momentOf(reserve.BegDate)
  const minutes = momentOf(reserve.EndDate) - start
  return blankDraft({
    EmployeeID: reserve.EmployeeID ?? '',
    EmployeeName: reserve.EmployeeName || reserve.EmpUserName || reserve.employeeName || '',
    BegDate: dateTimeText(start),
    Hour: minutes > 0 ? hoursOf(minutes) : 1,
    Consume: floorToCents(reserve.Consume),
    Cash: floorToCents(reserve.Cash),
    Memo: reserve.Memo ?? '',
    Service: buildServiceFromReserve(reserve, unnamedService),
  })
}
