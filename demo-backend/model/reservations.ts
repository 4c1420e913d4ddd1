export const RESERVATION = { awaiting: 0, cancelled: 1, quotePending: 3, inService: 4, completed: 5 } as const

export interface Reservation {
  PaperNO: string
  StoreID: string
  /** Empty while nobody is named. */
  EmployeeID: string
  /** Empty for a guest, who has a name and a number here. */
  MemberID: string
  UserName: string
  Mobile: string
  BegDate: string
  EndDate: string
  services: string[]
  /** Expected to be spent, and to count as performance. */
  Consume: number
  Cash: number
  Memo: string
  /** 2 booked online. */
  Type: number
  Tag: (typeof RESERVATION)[keyof typeof RESERVATION]
  CreateDate: string
}

export const TICKET = { waiting: 0, inService: 1, completed: 2, cancelled: 3 } as const

/** A place in the call queue. */
export interface QueueTicket {
  PaperNO: string
  SeqNO: number
  StoreID: string
  MemberID: string
  /** "-1" for nobody yet. */
  EmployeeID: string
  services: string[]
  Tag: (typeof TICKET)[keyof typeof TICKET]
  CreateDate: string
  BegDate: string
  EndDate: string
  CancelDate: string
}

export interface ReservationsPart {
  reservations: Reservation[]
  queueTickets: QueueTicket[]
}

export const emptyReservations = (): ReservationsPart => ({ reservations: [], queueTickets: [] })
