/*
 * Supplies the examples of the two purchase editors, empty or filled with a stored purchase. Those
 * parameters are functions, because the paper number can only be looked up once there is a page to
 * ask through.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, type Examples, type Page } from '../support'

const account = accounts.shop.owner

const stored = (Tag: number, Status: number) => async (page: Page) => {
  const rows = await ask(page, 'APP_PurchaseStd')
  // Takes the first match and skips purchases made from photos. Without a match the destructuring
  // throws, so the demo data must hold each combination used below.
  const { PaperNO } = rows.find((row) => !row.IsPhotoPurchase && row.Tag === Tag && row.Status === Status)
  return { UpdateFlag: 'U', PaperNO }
}

export default {
  purchase_purchase_in_detail: [
    { name: 'new', account },
    { name: 'draft', account, params: stored(0, 0) },
    { name: 'sent', account, params: stored(0, 1) },
    { name: 'received', account, params: stored(2, 3) },
  ],
  purchase_purchase_in_direct: [
    { name: 'new', account },
    { name: 'draft', account, params: stored(0, 0) },
  ],
} satisfies Examples
