/*
 * Supplies the states in which four stock paper windows are opened, keyed by window name. An
 * example with `params` asks the backend for the signed-in store's list and picks a paper by its
 * `Tag`, so no paper number is fixed here. One with `act` then goes on working in the opened
 * window.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, currentSession, scanWithGun, type Example, type Examples, type Page } from '../support'

const account = accounts.shop.owner

/** The parameters that open the newest document of a list that is in this state. */
const inState = (list: string, Tag: number) => async (page: Page) => {
  const papers = await ask(page, list, { StoreID: (await currentSession(page)).storeID })
  // A list without a paper in this state makes `find` return undefined, and reading `PaperNO` then
  // throws.
  return { UpdateFlag: 'U', PaperNO: papers.find((paper) => paper.Tag === Tag).PaperNO }
}

/**
 * `Tag` 0 picks the draft in each list. Booked is 2 unless the caller says otherwise, as transfers
 * do with 1.
 */
const draftAndBooked = (list: string, bookedTag = 2): Example[] => [
  { name: 'draft', account, params: inState(list, 0) },
  { name: 'booked', account, params: inState(list, bookedTag) },
]

export const paperExamples = {
  stock_adjust_detail: draftAndBooked('APP_StockAdjustStd'),
  stock_check_detail: [
    ...draftAndBooked('APP_StockCheckStd'),
    {
      name: 'scanned',
      account,
      params: inState('APP_StockCheckStd', 0),
      async act(screen, page) {
        const [{ StockNO }] = await ask(page, 'APP_StockStorageStd', { StoreID: (await currentSession(page)).storeID })
        const goods = await ask(page, 'APP_StockCheckSelectGoodsLikeStd', { StockNO })
        await screen.getByRole('button', { name: /\d+$/, pressed: false }).first().click()
        // Goods without a barcode are skipped, since the gun needs a code to type.
        await scanWithGun(page, goods.find(({ Barcode }) => Barcode).Barcode)
        await screen.locator('.panel').waitFor()
      },
    },
  ],
  stock_out_detail: [
    ...draftAndBooked('APP_StockOutStd'),
    {
      name: 'picking',
      account,
      params: inState('APP_StockOutStd', 0),
      async act(screen) {
        await screen.locator('footer button').nth(1).click()
        await screen.getByRole('dialog').locator('[aria-pressed]').first().click()
      },
    },
  ],
  stock_trans_detail: [...draftAndBooked('APP_StockTransStd', 1), { name: 'new', account }],
} satisfies Examples
