export interface Employee {
  MerchantNO: string
  EmployeeID: string
  StoreID: string
}
export interface Store {
  StoreID: string
}
export interface MerchantData {
  employees: Employee[]
  stores: Store[]
}
