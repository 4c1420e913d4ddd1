import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

export interface PrintLogRow {
  LogID?: Code
  RowID?: Code
  PrintDeviceNO: Code
  PrintTypeDesc?: string
  /** The outcome, in the backend's words. */
  TagDesc?: string
  /** The same as a code, if the backend sends one. */
  Outcome?: 'printed' | 'failed'
  PrintDeviceBrandDesc?: string
  PrintDeviceDesc?: string
  PrintDeviceSN?: string
  CreateDate?: string
  Message?: string
  /** What was printed, as markup. */
  PrintData?: string
}

export const listPrintLog = (query: {
  StoreID: Code
  BegDate: string
  EndDate: string
  start: number
  length: number
}) => $frame.getStdQueryData<PrintLogRow>('PC_PrintLog', query)
