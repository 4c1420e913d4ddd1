import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import { listTracks } from '../followUps/followUps'
import { preselected } from '../products/preselection'
import type { SaleTag } from '../products/saleState'

/** A row of the service list. The backend calls a service a project. */
export interface ServiceRow {
  ProjectID: Code
  ProjectDesc: string
  CateNO: Code
  CateDesc: string
  /** The price of a first visit. */
  FirstPrice: Amount
  Price: Amount
  OrderIdx?: Amount
}

export interface ServiceRecord extends ServiceRow {
  WorkCommission: Amount
  WorkCommissionType: Code
  /** The commission when the customer has asked for that employee. */
  AssignWorkCommission: Amount
  AssignWorkCommissionType: Code
  TrackTemplateID?: Code
  TrackTemplateDesc?: string
  /** 1 if the service counts in the average order value. */
  CalcATV: Code
  /** 1 if customers can book it online. */
  IsReserve: Code
  Minute: Amount
  SaleTag: Code
}

export interface ServiceForm extends Omit<
  ServiceRecord,
  'ProjectID' | 'CateNO' | 'CateDesc' | 'OrderIdx' | 'TrackTemplateDesc' | 'SaleTag'
> {
  UpdateFlag: 'I' | 'U'
  ProjectID?: Code
  CateNO?: Code
}

export const listServices = (Tag: SaleTag) => $frame.getStdQueryData<ServiceRow>('APP_V2MService', { Tag })

export const loadService = (ProjectID?: Code) =>
  $frame.getDataObjectData<ServiceRecord>('APP_V2MService', { ProjectID })

/** Returns what was posted, with the id that a new service has been given. */
export async function saveService(form: ServiceForm): Promise<ServiceForm> {
  const { data } = await $frame.postBusiness<{ nProjectID?: Code } | null>('APP_V2MServiceModify', form)
  return { ...form, ProjectID: data?.nProjectID ?? form.ProjectID }
}

export const changeServiceTag = (ProjectID: Code | undefined, Tag: SaleTag) =>
  $frame.postBusiness('APP_V2MServiceModify', { UpdateFlag: 'ChangeTag', ProjectID, Tag })

export const deleteService = (ProjectID?: Code) => $frame.postBusiness('MerchantProjectDel', { ProjectID })

/** The names that the backend gives to a new merchant's first template: in China, and abroad. */
const DEFAULT_FOLLOW_UPS = ['不需要回访', 'No follow-up']

/** The follow-up template that a new service starts with. It has no fields if the user has to choose. */
export async function defaultFollowUp(Type: Code) {
  const { StdQuery } = await listTracks(Type)
  const template = preselected(StdQuery, ({ TrackTemplateDesc }) => DEFAULT_FOLLOW_UPS.includes(TrackTemplateDesc))
  return template ? { TrackTemplateID: template.TrackTemplateID, TrackTemplateDesc: template.TrackTemplateDesc } : {}
}
