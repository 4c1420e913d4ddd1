import { $frame } from '@/core/backend/frame'

export interface EmployeeRow {
  EmployeeID: string | number
  UserName: string
  StoreDesc: string
}

/** Of the merchant's employees, or of those that another query lists. */
export async function listEmployees(UserName: string, query = 'App_V2EmployeeAll') {
  return (await $frame.getStdQueryData<EmployeeRow>(query, { UserName })).StdQuery
}
