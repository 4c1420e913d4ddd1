import type { MerchantData } from '../model'

/** Returns an empty text for nobody, or for an id that no employee has. */
export const employeeName = ({ employees }: MerchantData, id: string | undefined) =>
  employees.find(({ EmployeeID }) => EmployeeID === id)?.UserName ?? ''

/** Whether an id is that of an employee who has not left. */
export const isOnStaff = ({ employees }: MerchantData, id: string) =>
  employees.some(({ EmployeeID, Tag }) => EmployeeID === id && !Tag)
