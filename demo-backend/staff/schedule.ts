/*
 * Keeps the shifts of a merchant and the schedule that says who works which of them on which day.
 * Assignments refer to a shift by its ScheduleNO, so a deleted shift is only marked: it leaves the
 * list to choose from, while its number and name still serve the days that use it. Saving a month
 * checks all the posted rows first and then replaces that store's days of the month as a whole.
 */
import {
  addDays,
  keyOf,
  lastDayOf,
  monthOf,
  timesOf,
  validateShiftSegments,
} from '@/settings/schedule/employeeScheduleRules'
import type { ScheduleForm, ShiftForm, ShiftRecord, StoredSchedule, StoredShift } from '@/settings/schedule/schedule'
import { isSame } from '../filters'
import { rowsOf } from '../forms'
import { REST, type MerchantData, type ShiftAssignment } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Parameters } from '../server'
import { findStore } from '../settings/stores'
import { addMonths } from '../storeTime'
import { wordsOf } from '../words'

/** A copied week may begin as late as the 7th of the next month. */
const DAYS_AFTER = 13

const currentShifts = ({ shifts }: MerchantData) => shifts.filter(({ isDeleted }) => !isDeleted)

const staffOf = ({ employees }: MerchantData, StoreID: string) =>
  employees.filter((employee) => employee.Tag === 0 && [employee.StoreID, ...employee.StoreIDS].includes(StoreID))

/**
 * The day off is no stored shift. It is added here at the end, under the number REST and without
 * hours. Two segments read like '09:00–12:00, 13:00–17:00'.
 */
const shiftRows = (data: MerchantData): ShiftRecord[] => [
  ...currentShifts(data).map(({ ScheduleNO, ScheduleDesc, segments }) => ({
    ScheduleNO,
    ScheduleDesc,
    DateRange: segments.map(({ BegTime, EndTime }) => `${BegTime}–${EndTime}`).join(', '),
  })),
  { ScheduleNO: REST, ScheduleDesc: wordsOf(data)('休息', 'Day off'), DateRange: '' },
]

/**
 * A deleted shift counts as unknown, so it can be neither edited nor deleted again.
 */
function findShift(data: MerchantData, ScheduleNO: unknown) {
  const shift = currentShifts(data).find((shift) => isSame(shift.ScheduleNO, ScheduleNO))
  if (!shift) throw new Refusal('This shift is not known.')
  return shift
}

/**
 * The strict form lets days be compared as text with the bounds: '2020-02' gives '2020-02-01' and
 * '2020-02-29', while '2020-2' and '2020-13' are refused.
 */
function boundsOf(Month: string) {
  if (!/^[1-8]\d{3}-(0[1-9]|1[0-2])$/.test(Month)) throw new Refusal('This is not a month.')
  return { first: `${Month}-01`, last: lastDayOf(Month) }
}

/**
 * JSON that is no list has no every, so the call throws and ends in the same refusal. An empty
 * list passes, and saving it clears the month.
 */
function postedRows(json: string): Parameters[] {
  try {
    const rows = JSON.parse(json)
    if (rows.every((row: unknown) => row && typeof row === 'object')) return rows
  } catch {
    // Refused below, like JSON that holds something else.
  }
  throw new Refusal('The schedule could not be read.')
}

answerQuery<ShiftRecord>('APP_EmpSchRuleStd', 'staff', (_parameters, data) => shiftRows(data))

answerObject<StoredShift>('APP_EmpSchRuleDos', 'staff', ({ ScheduleNO }, data) => {
  const { ScheduleDesc, segments } = findShift(data, ScheduleNO)
  return { ScheduleDesc, $1: segments }
})

answerPost<ShiftForm>('APP_EmpSchRuleModify', 'manager', (form, data) => {
  if (form.UpdateFlag === 'D') {
    findShift(data, form.ScheduleNO).isDeleted = true
    return
  }
  const stored = form.UpdateFlag === 'I' ? undefined : findShift(data, form.ScheduleNO)
  const ScheduleDesc = String(form.ScheduleDesc ?? '').trim()
  const segments = rowsOf(form, ['BegTime', 'EndTime']).map(timesOf)
  if (!ScheduleDesc) throw new Refusal('A shift needs a name.')
  // The shift being edited is left out, so that it can keep its name. Deleted shifts do not block
  // theirs.
  if (currentShifts(data).some((shift) => shift !== stored && shift.ScheduleDesc === ScheduleDesc)) {
    throw new Refusal('A shift with this name already exists.')
  }
  if (!validateShiftSegments(segments).valid) throw new Refusal('The working hours are not valid.')
  if (stored) Object.assign(stored, { ScheduleDesc, segments })
  else data.shifts.push({ ScheduleNO: newID(data, 'D'), ScheduleDesc, segments })
})

// The days of former employees are sent too: the app posts back all that it got, so a save keeps them.
answerObject<StoredSchedule>('APP_EmployeeSchedule', 'staff', (parameters, data) => {
  const { StoreID } = findStore(data, parameters.StoreID)
  const { first, last } = boundsOf(parameters.Month)
  const [from, to] = [addMonths(first, -1), addDays(last, DAYS_AFTER)]
  // Deleted shifts are included, so their old days keep a name.
  const names = new Map(data.shifts.map(({ ScheduleNO, ScheduleDesc }) => [ScheduleNO, ScheduleDesc]))
  return {
    $1: staffOf(data, StoreID).map(({ EmployeeID, UserName }) => ({ EmployeeID, UserName })),
    $2: shiftRows(data),
    $3: data.shiftAssignments
      .filter((row) => row.StoreID === StoreID && row.ChargeDay >= from && row.ChargeDay <= to)
      .map(({ EmployeeID, ChargeDay, ScheduleNO }) => ({
        EmployeeID,
        ChargeDay,
        ScheduleNO,
        ScheduleDesc: names.get(ScheduleNO),
      })),
  }
})

answerPost<ScheduleForm>('APP_EmployeeScheduleModify', 'manager', (form, data) => {
  const { StoreID } = findStore(data, form.StoreID)
  const { first, last } = boundsOf(form.Month)
  const isReplaced = (row: ShiftAssignment) => row.StoreID === StoreID && monthOf(row.ChargeDay) === form.Month
  // Whoever already has days in the stored month counts as known, even if he no longer works in
  // this store.
  const known = [...staffOf(data, StoreID), ...data.shiftAssignments.filter(isReplaced)]
  const employeeIDs = new Set(known.map(({ EmployeeID }) => EmployeeID))
  const shiftNumbers = new Set([REST, ...data.shifts.map(({ ScheduleNO }) => ScheduleNO)])

  // Nothing is stored until every row has passed, so one faulty row leaves the month as it was.
  const rows = postedRows(form.json_data).map((row): ShiftAssignment => {
    const [EmployeeID, ChargeDay, ScheduleNO] = [String(row.EmployeeID), String(row.ChargeDay), String(row.ScheduleNO)]
    if (!employeeIDs.has(EmployeeID)) throw new Refusal('An employee in the schedule does not work in this store.')
    if (!shiftNumbers.has(ScheduleNO)) throw new Refusal('This shift is not known.')
    // isReplaced would not remove a day of another month, so accepting one could double a day that
    // is already stored.
    if (!/^\d{4}-\d\d-\d\d$/.test(ChargeDay) || ChargeDay < first || ChargeDay > last) {
      throw new Refusal('A day in the schedule is not in this month.')
    }
    return { StoreID, EmployeeID, ChargeDay, ScheduleNO }
  })
  // Equal keys fall together in the Set: three rows with two different keys give 2 < 3 and are
  // refused.
  if (new Set(rows.map(keyOf)).size < rows.length) throw new Refusal('An employee can have only one shift a day.')
  data.shiftAssignments = [...data.shiftAssignments.filter((row) => !isReplaced(row)), ...rows]
})
