import { isCode, type Code } from '@/core/values/codes'

export const STATE = { all: -1, stored: 0, cleared: 1, expired: 2 } as const

/** Where a deposit item comes from. */
export const SOURCE = { manual: 0, imported: 2 } as const

export const DEFAULT_DAYS = 30

/** The largest quantity, and the longest validity, that can be entered. */
export const MOST = 99999

export const STATES = [
  { Tag: STATE.stored, name: 'deposit.common.tagDepositing', tone: 'theme' },
  { Tag: STATE.cleared, name: 'deposit.common.tagDone', tone: 'success' },
  { Tag: STATE.expired, name: 'deposit.common.tagExpired', tone: 'danger' },
] as const

export const stateOf = (Tag: Code) => STATES.find((state) => isCode(Tag, state.Tag))

export const canCollect = ({ Tag, Qtys }: { Tag: Code; Qtys: Code }) => isCode(Tag, STATE.stored) && Number(Qtys) > 0

/** Whether this is a whole number from 1 to `max`. A stepper also reports empty and too large values during typing. */
export function isCount(typed: Code, max: Code = MOST) {
  const count = Number(typed)
  return Number.isInteger(count) && count >= 1 && count <= Number(max)
}

export function getLikeValue(keywords: string) {
  const text = keywords.trim()
  return text && `%${text}%`
}

export const signed = (Qty: Code) => (Number(Qty) > 0 ? `+${Number(Qty)}` : String(Number(Qty) || 0))

interface Movement {
  Idx: number
  Qty: Code
  CreateUser?: string
  CreateUserName?: string
}

/**
 * Whether this user's collection is in the log of a deposit that held `before`. What is left alone doesn't tell: a colleague
 * may have handed out as many at the same time.
 */
export function isCollected(
  movements: Movement[],
  { before, quantity, user }: { before: Code; quantity: Code; user: Code[] },
) {
  let left = movements.reduce((total, { Qty }) => total + Number(Qty), 0)
  const latestFirst = [...movements].sort((a, b) => b.Idx - a.Idx)
  return latestFirst.some(({ Qty, CreateUser, CreateUserName }) => {
    const isRecent = left < Number(before)
    left -= Number(Qty)
    const isOwn = [CreateUser, CreateUserName].some((author) => !!author && isCode(author, ...user))
    return isRecent && isOwn && Number(Qty) === -Number(quantity)
  })
}
