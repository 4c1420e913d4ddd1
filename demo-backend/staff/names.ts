import type { MerchantData } from '../model'

/** Returns an empty text for nobody, or for an id that no employee has. */
export const employeeName = ({ employees }: MerchantData, id: string | undefined) =>
  employees.find(({ EmployeeID }) => EmployeeID === id)?.UserName ?? ''
