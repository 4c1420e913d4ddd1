import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import type { Channel } from '@/core/backend/loginAccount'
import type { Code } from '@/core/values/codes'
import { accountFields, type EmployeePayload, type EmployeeRecord, type ProvenAccount } from './employeeForm'

export interface EmployeeListRow {
  EmployeeID: Code
  UserName: string
  Mobile?: string
  Mail?: string
  StoreDesc: string
  /** The accessible stores, as one text. */
  StoreDescs: string
}

export interface WorkStationRow extends Record<`WorkStation${1 | 2 | 3}`, Code> {
  EmployeeID: Code
  UserName: string
}

interface PlanRow {
  BonusNO: Code
  BonusDesc: string
  RuleTypeDesc: string
}

/** `Tag` 0 lists the active employees and 1 the former ones, although their own `Tag` is 2. */
export const listEmployees = (Tag: number) => $frame.getStdQueryData<EmployeeListRow>('APP_V2MEmployee', { Tag })

export const loadEmployee = (UpdateFlag: string, EmployeeID?: Code) =>
  $frame.getDataObjectData<EmployeeRecord>('APP_V2MEmployee', { EmployeeID, UpdateFlag })

export const listPlans = async (Type: string) =>
  (await $frame.getStdQueryData<PlanRow>('EmployeeCommissionType', { Type })).StdQuery

/** Returns the employee's id. Saving takes further steps, so this one shows no success toast. */
export async function modifyEmployee(payload: EmployeePayload) {
  const { data } = await $frame.postBusiness<{ EmployeeID?: Code } | null>('EmployeeModify', payload, false)
  return data?.EmployeeID ?? payload.EmployeeID
}

export const modifyStockRights = ({ EmployeeID, Mobile, ViewCostPrice, ViewStockAmount }: EmployeePayload) =>
  $frame.postBusiness('APP_V2MEmployeeStockPowerModify', { EmployeeID, Mobile, ViewCostPrice, ViewStockAmount }, false)

/** The field is called `Mobile` for an email address too. */
export const endSessions = (account: string) =>
  httpClient({ url: '/userApi/removeSession', method: 'POST', data: { Mobile: account } })

export const changeAccount = (EmployeeID: Code, proven: ProvenAccount, channel: Channel) =>
  $frame.postBusiness(channel === 'mobile' ? 'EmployeeModifyMobile' : 'EmployeeModifyMail', {
    ...accountFields(proven, channel),
    EmployeeID,
  })

export const listWorkStations = async (StoreID: Code) =>
  (await $frame.getStdQueryData<WorkStationRow>('App_V2EmployeeWorkStation', { WorkStation: -1, StoreID })).StdQuery

/** Takes the station from everyone in `ClearEmployeeID`, then gives it to those in `EmployeeID`. */
export const modifyWorkStation = (form: { WorkStationType: Code; ClearEmployeeID: Code[]; EmployeeID: Code[] }) =>
  $frame.postBusiness('App_V2EmployeeWorkStationModify', form)
