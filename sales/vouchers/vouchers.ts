import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'

/** By the code of the platform. */
export const PLATFORM = { all: -1, douyin: 1, meituan: 2 } as const

/** A platform's voucher that the store has verified, with the order that it paid for, if there is one. */
export interface Voucher {
  RowID: string
  Code: string
  TypeDesc: string
  Title: string
  PayAmount: Amount
  CreateDate: string
  CreateUserName: string
  UserName: string
  RelPaperNO: string
  MemberID: Code
  ChargeDay: string
  NonMember: number
}

export async function listVouchers(filter: { start: number; length: number; Type: number }) {
  const { storeID } = currentSession()
  return $frame.getStdQueryData<Voucher>('APP_VerifyCertStd', { StoreID: storeID, ...filter })
}
