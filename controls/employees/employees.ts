import { $frame } from '@/core/backend/frame'

export interface EmployeeRow {
  EmployeeID: string | number
  UserName: string
  StoreDesc: string
}

/** Lists the merchant's employees, or those of another named query. */
export async function listEmployees(UserName: string, query = 'App_V2EmployeeAll') {
  return (await $frame.getStdQueryData<EmployeeRow>(query, { UserName })).StdQuery
}
