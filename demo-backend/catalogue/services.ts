/*
 * Registers the handlers that list, read, save and delete a merchant's services, and exports two
 * lookups by ID for other modules. All of them work on `data.services`, and a change of state is a
 * new SaleTag on the stored object, so the array keeps its rows. Saving first gathers the edited
 * fields from the form and then lays them over either the stored service or a fresh one with
 * defaults.
 */
import type { ServiceRecord, ServiceRow } from '@/catalogue/services/services'
import { isSame } from '../filters'
import { sentOf } from '../forms'
import { CATEGORY, SALE, type MerchantData, type Service } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Parameters } from '../server'
import { categoryOfType } from './categories'
import {
  categoryName,
  findProduct,
  findProductToDelete,
  listProducts,
  productNumbersOf,
  saleTag,
  toSaveProduct,
} from './products'

export const findService = ({ services }: MerchantData, ProjectID: unknown) =>
  findProduct(services, (service) => isSame(service.ProjectID, ProjectID))

export const findServiceToDelete = ({ services }: MerchantData, ProjectID: unknown) =>
  findProductToDelete(services, (service) => isSame(service.ProjectID, ProjectID))

answerQuery<ServiceRow>('APP_V2MService', 'staff', ({ Tag }, data) => listProducts(data, data.services, Tag))

answerObject<ServiceRecord>('APP_V2MService', 'staff', ({ ProjectID }, data) => {
  const service = findService(data, ProjectID)
  // A service whose template isn't found still opens, with an empty description.
  const template = data.trackTemplates.find(({ TrackTemplateID }) => TrackTemplateID === service.TrackTemplateID)
  return {
    ...service,
    CateDesc: categoryName(data, service.CateNO),
    TrackTemplateDesc: template?.TrackTemplateDesc ?? '',
  }
})

/**
 * A numeric field has to be listed here to be saved, since `save` takes in nothing beyond these,
 * two text fields and the category.
 */
const NUMBERS = [
  'FirstPrice',
  'Price',
  'WorkCommission',
  'WorkCommissionType',
  'AssignWorkCommission',
  'AssignWorkCommissionType',
  'CalcATV',
  'IsReserve',
  'Minute',
]

/**
 * Deleted services stay in the array and count towards OrderIdx: after 7 services, deleted or not,
 * the next one gets 8.
 */
const newService = (data: MerchantData): Service => ({
  ProjectID: newID(data, 'P'),
  ProjectDesc: '',
  CateNO: '',
  Price: 0,
  FirstPrice: 0,
  WorkCommission: 100,
  WorkCommissionType: 4,
  AssignWorkCommission: 100,
  AssignWorkCommissionType: 4,
  TrackTemplateID: '',
  CalcATV: 1,
  IsReserve: 0,
  Minute: 0,
  SaleTag: SALE.on,
  OrderIdx: data.services.length + 1,
})

function save(form: Parameters, data: MerchantData) {
  const edited = { ...sentOf(form, ['ProjectDesc', 'TrackTemplateID']), ...productNumbersOf(form, NUMBERS) }
  // Without a category in the form this is skipped, so an update keeps the old one.
  if (form.CateNO !== undefined) Object.assign(edited, categoryOfType(data, form.CateNO, CATEGORY.services))
  if (form.UpdateFlag === 'U') {
    Object.assign(findService(data, form.ProjectID), edited)
    return
  }
  const service = Object.assign(newService(data), edited)
  // Checked after the merge, because the defaults are empty, and before the push, so a refused
  // service doesn't enter the list.
  if (!service.ProjectDesc || !service.CateNO) throw new Refusal('The service needs a name and a category.')
  data.services.push(service)
  return { nProjectID: service.ProjectID }
}

answerPost('APP_V2MServiceModify', toSaveProduct, (form, data) => {
  // Flags other than this one go to `save`, where 'U' updates and anything else creates.
  if (form.UpdateFlag !== 'ChangeTag') return save(form, data)
  findService(data, form.ProjectID).SaleTag = saleTag(form.Tag)
})

answerPost('MerchantProjectDel', 'manager', ({ ProjectID }, data) => {
  findServiceToDelete(data, ProjectID).SaleTag = SALE.deleted
})
