import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'

export interface Supplier {
  SupplierNO: string
  SupplierDesc: string
  /** The contact person. */
  UserName: string
  Mobile: string
  Tel: string
  Address: string
}

export type SupplierFilter = Pick<Supplier, 'SupplierDesc' | 'UserName' | 'Mobile'>

export type SupplierForm = Partial<Supplier> & { UpdateFlag: 'I' | 'U' | 'D' }

export const listSuppliers = ({ SupplierDesc, UserName, Mobile }: SupplierFilter) =>
  $frame.getStdQueryData<Supplier>('APP_SupplierStd', {
    StoreID: currentSession().storeID,
    SupplierDesc,
    UserName,
    Mobile,
    start: 0,
    length: 100_000,
  })

/** Finds the keyword in a supplier's name, contact person or phone number. */
export const searchSuppliers = (keyword: string) =>
  listSuppliers({ SupplierDesc: keyword, UserName: keyword, Mobile: keyword })

export const loadSupplier = (SupplierNO: string) =>
  $frame.getDataObjectData<Supplier>('APP_SupplierDos', { SupplierNO })

export const modifySupplier = (form: SupplierForm) => $frame.postBusiness('APP_SupplierModify', form)
