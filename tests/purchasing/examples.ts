/*
 * Collects the examples of the purchasing windows, with those of the editors spread in first. An
 * example names an account and may add parameters, looked up through the page, and an action that
 * brings the window into the state to be shown.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, type Examples, type Page } from '../support'
import editorExamples from './editorExamples'

const account = accounts.shop.owner

/**
 * Passes on the whole first row, whose own fields win over `UpdateFlag`. If there are no rows,
 * only the flag remains.
 */
const first = (query: string) => async (page: Page) => ({ UpdateFlag: 'U', ...(await ask(page, query))[0] })

/**
 * Unlike `first`, this hands over just the paper number, and it throws if no photo purchase fits
 * the condition.
 */
const photoPurchase = (isWanted: (row: Record<string, unknown>) => boolean) => async (page: Page) => {
  const rows = await ask(page, 'APP_PurchaseStd')
  return { UpdateFlag: 'U', PaperNO: rows.find((row) => row.IsPhotoPurchase && isWanted(row)).PaperNO }
}

export default {
  ...editorExamples,
  purchase_purchase_in_list: [
    { name: 'list', account },
    { name: 'merging', account, act: (screen) => screen.locator('footer button').click() },
  ],
  purchase_purchase_in_photo: [
    { name: 'new', account },
    { name: 'reading', account, params: photoPurchase(({ AIStatus }) => AIStatus === 1) },
    { name: 'read', account, params: photoPurchase(({ AIStatus }) => AIStatus === 0) },
  ],
  purchase_supplier_detail: [
    { name: 'new', account },
    { name: 'stored', account, params: first('APP_SupplierStd') },
  ],
  purchase_supplier_goods_batch: [
    { name: 'list', account },
    {
      name: 'sheet',
      account,
      async act(screen) {
        await screen.getByRole('checkbox').first().click()
        await screen.locator('footer button').click()
        // The action ends only when the sheet is there, so the example isn't taken too early.
        await screen.getByRole('dialog').waitFor()
      },
    },
  ],
  purchase_supplier_goods_detail: { account, params: first('APP_SupplierGoodsStd') },
  purchase_supplier_goods_list: { account },
  purchase_supplier_list: { account },
} satisfies Examples
