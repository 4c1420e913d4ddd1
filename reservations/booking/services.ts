import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

export interface ChosenService {
  /** "service_" followed by the `ProjectID`. */
  RowID: string
  ProjectID: Code
  ProjectDesc: string
  /** Missing, 0 or less if no duration is set. */
  Minute?: Code | null
}

export interface BookableService extends ChosenService {
  CateNO: Code
  CateDesc: string
}

/** The services of an appointment by `RowID`, in the order in which they were chosen. */
export type ServiceChoice = Record<string, ChosenService>

export const listBookableServices = async () =>
  (await $frame.getStdQueryData<BookableService>('App_V2ReserveService')).StdQuery ?? []
