/*
 * Fills the appointment book and the waiting line of each store. Appointments are laid out per
 * employee by moving a time forward through the day, and their state follows from comparing that
 * time with now. The queue is a fixed row of nine tickets around the present. Times are strings of
 * one fixed format, so comparing them as text is comparing them in time.
 */
import { percent, sum } from '../amounts'
import { RESERVATION, TICKET, type Reservation, type Service, type Store } from '../model'
import { newPaperNO } from '../numbers'
import { addDays, addMinutes } from '../storeTime'
import type { Scene } from './timeline'

/** Where an appointment has got to; the time decides, and some never take place. */
function stateOf({ random, now }: Scene, BegDate: string, EndDate: string): Reservation['Tag'] {
  // Cancellation is drawn first and can hit past and future alike. The end is checked before the
  // beginning, because an appointment that is over has also begun.
  if (random.chance(0.1)) return RESERVATION.cancelled
  if (EndDate < now) return random.chance(0.9) ? RESERVATION.completed : RESERVATION.awaiting
  if (BegDate < now) return RESERVATION.inService
  return random.chance(0.12) ? RESERVATION.quotePending : RESERVATION.awaiting
}

/**
 * Records one appointment and returns its end, from which the caller goes on, so one employee's
 * appointments don't overlap.
 */
function book(scene: Scene, { StoreID }: Store, EmployeeID: string, BegDate: string, services: Service[]) {
  const { data, random, text } = scene
  const member = random.chance(0.75) ? random.pick(data.members) : undefined
  // A service takes up at most 180 minutes, so services of 60 and 240 minutes block 240 in all,
  // not 300.
  const EndDate = addMinutes(BegDate, sum(...services.map(({ Minute }) => Math.min(Minute, 180))))
  const Consume = sum(...services.map(({ Price }) => Price))
  const CreateDate = addMinutes(BegDate, -random.int(200, 9000))
  data.reservations.push({
    PaperNO: newPaperNO(data, CreateDate),
    StoreID,
    EmployeeID,
    MemberID: member?.MemberID ?? '',
    UserName: member?.UserName ?? random.pick(text('钱女士,孙先生,吴小姐', 'Ms Ames,Mr Ortiz,Ms Lund').split(',')),
    Mobile: member?.Mobile ?? text('13700001234', '12075550177'),
    BegDate,
    EndDate,
    services: services.map(({ ProjectID }) => ProjectID),
    Consume,
    Cash: percent(Consume, 80),
    Memo: random.chance(0.2) ? text('会晚到十分钟', 'Ten minutes late') : '',
    Type: random.chance(0.3) ? 2 : 1,
    Tag: stateOf(scene, BegDate, EndDate),
    CreateDate,
  })
  return EndDate
}

/** Each employee's day, one appointment after the other, from a month ago to two weeks ahead. */
function seedAppointments(scene: Scene, store: Store) {
  const { random, today } = scene
  const bookable = scene.services.filter(({ IsReserve }) => IsReserve)
  // At most four people per store are given appointments, to keep the book readable; those with
  // RoleID 1 are left out.
  const hands = scene.staff[store.StoreID]!.filter(({ IsReserve, RoleID }) => IsReserve && RoleID !== 1).slice(0, 4)
  for (let day = -30; day <= 14; day++) {
    const date = addDays(today, day)
    // The empty ID at the end is one more round for appointments without a chosen employee.
    for (const EmployeeID of [...hands.map((employee) => employee.EmployeeID), '']) {
      // Few are booked without a name, and the days ahead still fill up.
      const busy = EmployeeID ? (day > 3 ? 0.3 : 0.6) : 0.15
      let free = `${date} ${store.ReserveBegTime}:00`
      // A closing time of 21:00 is replaced by 18:00, so the last appointment begins before six
      // but may end later. Once free passes midnight its date is greater and the loop ends too.
      while (free < `${date} ${store.ReserveEndTime}:00`.replace(/\d\d:00:00$/, '18:00:00')) {
        if (random.chance(busy))
          free = book(scene, store, EmployeeID, free, random.some(bookable, random.pick([1, 1, 2])))
        // Moves on whether or not something was booked, so the loop always gets further. Starting
        // at 10:00, a service of 60 minutes and a gap of 30 lead to 11:30.
        free = addMinutes(free, random.pick([30, 60, 120]))
      }
    }
  }
}

/** People who came without an appointment and wait for their turn. */
function seedQueue(scene: Scene, { StoreID }: Store) {
  const { data, random, now } = scene
  const staff = scene.staff[StoreID]!
  const states = [TICKET.completed, TICKET.completed, TICKET.cancelled, TICKET.inService, TICKET.inService]
  const waiting = [TICKET.waiting, TICKET.waiting, TICKET.waiting, TICKET.waiting]
  for (const [index, Tag] of [...states, ...waiting].entries()) {
    // Tickets are 12 minutes apart, from 120 minutes ago for the first to 24 for the ninth, so
    // those who still wait came last.
    const CreateDate = addMinutes(now, index * 12 - 120)
    const isServed = Tag === TICKET.completed || Tag === TICKET.inService
    // Start, end and cancellation are filled only where the state calls for them. Served tickets
    // have an employee; of the others only those at an odd index do, the rest carry '-1'.
    data.queueTickets.push({
      PaperNO: newPaperNO(data, CreateDate),
      SeqNO: index + 1,
      StoreID,
      MemberID: random.pick(data.members).MemberID,
      EmployeeID: isServed || index % 2 ? staff[index % staff.length]!.EmployeeID : '-1',
      services: random.some(scene.services, random.int(1, 2)).map(({ ProjectID }) => ProjectID),
      Tag,
      CreateDate,
      BegDate: isServed ? addMinutes(CreateDate, 8) : '',
      EndDate: Tag === TICKET.completed ? addMinutes(CreateDate, 50) : '',
      CancelDate: Tag === TICKET.cancelled ? addMinutes(CreateDate, 15) : '',
    })
  }
}

/** For the trades that work by appointment. */
export function seedReservations(scene: Scene) {
  for (const store of scene.data.stores) {
    seedAppointments(scene, store)
    seedQueue(scene, store)
  }
}
