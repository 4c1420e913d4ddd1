import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { TicketState } from './ticketRules'

/** A member's place in the call queue. Only the backend creates tickets. */
export interface QueueTicket {
  PaperNO: string
  /** The number that is called. */
  SeqNO: Code
  CreateDate: string
  MemberID: Code
  MemberUserName: string
  Mobile: string
  /** -1 while nobody is assigned. */
  EmployeeID: Code
  EmployeeName: string
  ProjectDescs: string
  BegDate: string
  /** When the service was completed. Not every backend sends it. */
  EndDate?: string
  CancelDate: string
}

export interface TicketQuery {
  Tag: TicketState
  start: number
  length: number
}

export const listStoreTickets = (query: TicketQuery & { EmployeeID: string }) =>
  $frame.getStdQueryData<QueueTicket>('AppQueueStore', { ...query, StoreID: currentSession().storeID })

export const listOwnTickets = (query: TicketQuery) => $frame.getStdQueryData<QueueTicket>('AppQueueEmployee', query)

export const moveTicket = (PaperNO: string, Tag: TicketState) =>
  $frame.postBusiness('AppReserveQueueChangeTag', { PaperNO, Tag })

export const assignTicket = (PaperNO: string, EmployeeID: Code) =>
  $frame.postBusiness('AppReserveQueueEmp', { PaperNO, EmployeeID })
