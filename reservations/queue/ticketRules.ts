import { isCode, type Code } from '@/core/values/codes'

/** These codes differ from those of an appointment. */
export const TICKET = { waiting: 0, inService: 1, completed: 2, cancelled: 3 } as const
export type TicketState = (typeof TICKET)[keyof typeof TICKET]

/** The state that each step posts. Calling a customer leaves the ticket waiting. */
export const STEPS = {
  call: TICKET.waiting,
  start: TICKET.inService,
  finish: TICKET.completed,
  cancel: TICKET.cancelled,
} as const
export type TicketStep = keyof typeof STEPS
export type TicketAction = TicketStep | 'assign' | 'replace'

/** Values of the employee filter, besides an employee's id. */
export const UNASSIGNED = '-1'
export const EVERYONE = '-2'

/** The buttons of a ticket in an employee's own queue, the main one first. */
export function ownActions(state: TicketState): TicketStep[] {
  if (state === TICKET.waiting) return ['start', 'call', 'cancel']
  return state === TICKET.inService ? ['finish', 'cancel'] : []
}

/** The buttons of a ticket in the store's queue, where it needs an employee before it can be called or started. */
export function storeActions(state: TicketState, EmployeeID: Code): TicketAction[] {
  if (state !== TICKET.waiting) return ownActions(state)
  return isCode(EmployeeID, UNASSIGNED) ? ['assign', 'cancel'] : [...ownActions(state), 'replace']
}

/** Only the waiting tab shows the filter. "Unassigned" would hide every served ticket on the others, so they list all. */
export const employeeFilter = (state: TicketState, chosen: string) =>
  state !== TICKET.waiting && chosen === UNASSIGNED ? EVERYONE : chosen
