/*
 * Shows the waiting queue of a store or an employee and moves its tickets from waiting to service,
 * completion or cancellation. Both lists come from `ticketsIn` and differ in their filters. Both
 * posts fetch the ticket through `findTicket`, which also checks the caller's right to its store,
 * and then test its state before writing to it. An employee has to be assigned while the ticket
 * waits, since service cannot start without one.
 */
import type { QueueTicket as TicketRow } from '@/reservations/queue/tickets'
import { mobileFor, requireStore, worksIn } from '../access'
import { isSame } from '../filters'
import { TICKET, type MerchantData, type QueueTicket } from '../model'
import { answerPost, answerQuery, Refusal, type Caller } from '../server'
import { findEmployee } from '../staff/employees'
import { employeeName } from '../staff/names'
import { storeTime } from '../storeTime'
import { wordsOf } from '../words'

/**
 * `NOBODY` is a value that tickets hold, while `EVERYONE` is just a filter in the query.
 */
const NOBODY = '-1'
const EVERYONE = '-2'

function ticketRow(data: MerchantData, { employee }: Caller, { services, ...ticket }: QueueTicket): TicketRow {
  const member = data.members.find(({ MemberID }) => MemberID === ticket.MemberID)
  // A service that is not found gives undefined here and is left out when the names are joined.
  const names = services.map((id) => data.services.find(({ ProjectID }) => ProjectID === id)?.ProjectDesc)
  return {
    ...ticket,
    MemberUserName: member?.UserName ?? '',
    Mobile: mobileFor(employee, member?.Mobile),
    EmployeeName: employeeName(data, ticket.EmployeeID),
    ProjectDescs: names.filter(Boolean).join(wordsOf(data)('、', ', ')),
  }
}

/** Open tickets come in the order of the queue, closed ones with the last closed first. */
function ticketsIn(data: MerchantData, caller: Caller, Tag: unknown) {
  // Open tickets have neither date, so they compare as equal, and the stable sort leaves them in
  // stored order. Among closed ones, an end at 15:00 comes before one at 14:00 on the same day.
  const closedAt = ({ EndDate, CancelDate }: QueueTicket) => EndDate || CancelDate
  return data.queueTickets
    .filter((ticket) => isSame(ticket.Tag, Tag))
    .sort((a, b) => closedAt(b).localeCompare(closedAt(a)))
    .map((ticket) => ({ ...ticketRow(data, caller, ticket), StoreID: ticket.StoreID }))
}

answerQuery<TicketRow>('AppQueueStore', 'staff', ({ Tag, EmployeeID = EVERYONE, StoreID }, data, caller) =>
  ticketsIn(data, caller, Tag)
    .filter((ticket) => isSame(ticket.StoreID, StoreID ?? caller.store.StoreID))
    .filter((ticket) => isSame(EmployeeID, EVERYONE) || isSame(ticket.EmployeeID, EmployeeID)),
)

answerQuery<TicketRow>('AppQueueEmployee', 'staff', ({ Tag }, data, caller) =>
  ticketsIn(data, caller, Tag).filter(({ EmployeeID }) => EmployeeID === caller.employee.EmployeeID),
)

function findTicket(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const ticket = data.queueTickets.find((ticket) => isSame(ticket.PaperNO, PaperNO))
  if (!ticket) throw new Refusal('This ticket is not known.')
  requireStore(caller, ticket)
  return ticket
}

/** Several phones show the same queue, so a post may come from a list that is out of date. */
function requireOpen({ Tag }: QueueTicket) {
  if (Tag === TICKET.completed) throw new Refusal('This service has been completed already.')
  if (Tag === TICKET.cancelled) throw new Refusal('This ticket has been cancelled.')
}

function requireWaiting({ Tag }: QueueTicket) {
  if (Tag !== TICKET.waiting) throw new Refusal('This service has started already.')
}

answerPost('AppReserveQueueChangeTag', 'staff', ({ PaperNO, Tag }, data, caller) => {
  const ticket = findTicket(data, caller, PaperNO)
  // This has to precede `requireOpen`, which would refuse the retry of a completion. Waiting is
  // left out so that calling a ticket without an employee is still refused.
  if (ticket.Tag === Tag && Tag !== TICKET.waiting) return // the retry after a lost answer
  requireOpen(ticket)
  // The stamp uses the time of the ticket's store, which need not be the caller's own.
  const now = storeTime(data.stores.find(({ StoreID }) => StoreID === ticket.StoreID) ?? caller.store)
  // Cases match strictly, so a step sent as the text '1' ends in the default and is refused. That
  // is why `Tag` can be stored as sent further down.
  switch (Tag) {
    // Posting waiting to a waiting ticket leaves its state and dates alone; it succeeds only if an
    // employee is assigned.
    case TICKET.waiting:
    case TICKET.inService:
      requireWaiting(ticket)
      if (ticket.EmployeeID === NOBODY) throw new Refusal('Assign an employee first.')
      if (Tag === TICKET.inService) ticket.BegDate = now
      break
    case TICKET.completed:
      if (ticket.Tag !== TICKET.inService) throw new Refusal('This service has not started yet.')
      ticket.EndDate = now
      break
    // A ticket can be cancelled while it waits or during service, as `requireOpen` has ruled out
    // the closed states.
    case TICKET.cancelled:
      ticket.CancelDate = now
      break
    default:
      throw new Refusal('This step is not known.')
  }
  ticket.Tag = Tag
})

answerPost('AppReserveQueueEmp', 'staff', ({ PaperNO, EmployeeID }, data, caller) => {
  const ticket = findTicket(data, caller, PaperNO)
  // `requireWaiting` alone would refuse closed tickets too, but with the message that the service
  // has started.
  requireOpen(ticket)
  requireWaiting(ticket)
  const employee = findEmployee(data, EmployeeID)
  // The employee must work in the ticket's store, which may differ from the one the caller is
  // signed in to.
  if (employee.Tag !== 0 || !worksIn(employee, ticket.StoreID)) {
    throw new Refusal('This employee does not work in this store.')
  }
  ticket.EmployeeID = employee.EmployeeID
})
