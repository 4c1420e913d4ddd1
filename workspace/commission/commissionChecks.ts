import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { CheckFigures } from './checkFigures'

export const ANSWER = { pending: 0, agreed: 2, disagreed: 3 } as const
export type Answer = typeof ANSWER.agreed | typeof ANSWER.disagreed

/** A change of who is credited for a sale, which the employees concerned are asked to review. */
export interface CheckRow extends CheckFigures {
  PaperNO: string
  MemberName: string
  CreateDate: string
  RelContentName: string
  /** How many employees were asked, and how many of them agreed. */
  Users: number
  Agree: number
  /** The names of those who disagreed. */
  DisagreeUser: string
  TagDesc: string
}

export interface CheckLine extends CheckFigures {
  EmployeeName: string
  /** Whether the employee's share was added, changed or removed. */
  UpdateFlag: 'I' | 'U' | 'D'
  /** An `ANSWER`. */
  Tag: Code
}

export interface CommissionCheck extends CheckFigures {
  RelContentName: string
  SalePrice: Amount
  /** 0 while the signed-in user still has to answer. */
  IsCheck: Code
  $1: CheckLine[]
}

export const listChecks = async () => (await $frame.getStdQueryData<CheckRow>('App_V2CommissionCheck')).StdQuery

export const loadCheck = (PaperNO: string) =>
  $frame.getDataObjectData<CommissionCheck>('App_V2CommissionCheck', { PaperNO })

export const answerCheck = (PaperNO: string, Tag: Answer) =>
  $frame.postBusiness('App_V2CommissionCheck', { PaperNO, Tag }, false)
