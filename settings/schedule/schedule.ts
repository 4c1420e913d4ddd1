import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { AssignmentRecord, Assignments, RotaChange, ShiftSegment } from './employeeScheduleRules'

export interface ShiftRecord {
  /** "-1" is the fixed entry for a day off. */
  ScheduleNO: Code
  ScheduleDesc: string
  /** The working hours as a text to show. */
  DateRange?: string | null
}

export interface ScheduledEmployee {
  EmployeeID: Code
  UserName?: string | null
}

export interface StoredSchedule {
  $1?: ScheduledEmployee[]
  $2?: ShiftRecord[]
  /** Also days before and after the month. */
  $3?: AssignmentRecord[]
}

export interface ScheduleForm {
  StoreID: Code
  Month: string
  /** The month's `RotaChange` list as JSON. */
  json_data: string
}

export interface StoredShift {
  ScheduleDesc?: string | null
  $1?: ShiftSegment[]
}

export interface ShiftForm {
  UpdateFlag: 'I' | 'U' | 'D'
  ScheduleNO: Code
  ScheduleDesc: string
  Idx: number[]
  BegTime: string[]
  EndTime: string[]
}

/** What the copy and cycle pages are opened with. */
export interface BulkParameters {
  StoreID: Code
  Month: string
  employees: ScheduledEmployee[]
  shifts: ShiftRecord[]
  /** Unsaved changes included. */
  assignments: Assignments
  visibleDays: string[]
}

/** What the copy and cycle pages hand back. */
export interface BulkChanges {
  StoreID: Code
  Month: string
  changes: RotaChange[]
}

export const loadSchedule = (StoreID: Code, Month: string) =>
  $frame.getDataObjectData<StoredSchedule>('APP_EmployeeSchedule', { StoreID, Month })

export const modifySchedule = (form: ScheduleForm) => $frame.postBusiness('APP_EmployeeScheduleModify', form)

export const listShifts = () => $frame.getStdQueryData<ShiftRecord>('APP_EmpSchRuleStd')

export const loadShift = (ScheduleNO: Code) =>
  $frame.getDataObjectData<StoredShift>('APP_EmpSchRuleDos', { ScheduleNO })

export const modifyShift = (form: ShiftForm) => $frame.postBusiness('APP_EmpSchRuleModify', form)
