/*
 * Checks that texts stay whole on a screen 320 pixels wide. `makeLong` writes a long name and high
 * amounts into the data of the store that is signed in, so it has to run after the login and
 * before the page under test is opened. `brokenTexts` then measures the texts on the screen and
 * returns the broken ones, so a failure names them. The last two tests rely on long translations
 * instead and also measure the gap between buttons and the width of placeholders, which are not
 * text nodes.
 */
import type { FrameLocator } from '@playwright/test'
import { accounts } from '../demo-backend/accounts'
import { ask, askRecord, currentSession, expect, front, logInAs, open, openTab, post, tabPage, tap } from './support'
import { switchLanguage, test, type Page } from './support'

test.use({ viewport: { width: 320, height: 568 } })

/**
 * One word without a space gives the browser no ordinary place to break the line.
 */
const NAME = 'Donaudampfschifffahrtselektrizitätenhauptbetriebswerk'
const PRICE = 123_456_789

/** The texts that are cut off without an ellipsis, or run into another one of their row. */
const brokenTexts = (screen: FrameLocator) =>
  screen.locator('body').evaluate((body) => {
    // Goes from the text up to the root and stops at the first ancestor that settles the matter.
    // One that scrolls or shows an ellipsis ends the search, even if a box further out clips.
    function isCut(node: Node, { left, right }: DOMRect) {
      for (let element = node.parentElement; element; element = element.parentElement) {
        const { overflowX, textOverflow } = getComputedStyle(element)
        // `overflow: auto` counts as scrolling only when there is something to scroll; otherwise
        // the box is checked like one that clips.
        const scrolls = /auto|scroll/.test(overflowX) && element.scrollWidth > element.clientWidth
        if (scrolls || textOverflow === 'ellipsis') return false
        const box = element.getBoundingClientRect()
        // The root counts as clipping even with visible overflow, because text beyond the edge of
        // the screen is lost.
        const clips = overflowX !== 'visible' || element === document.documentElement
        // One pixel is allowed for rounding: in a box that ends at 320, a text up to 320.6 is
        // whole and one up to 322 is cut.
        if (clips && (left < box.left - 1 || right > box.right + 1)) return true
      }
      return false
    }

    const broken: string[] = []
    const seen: Array<{ row: Element | null | undefined; box: DOMRect }> = []
    const walker = document.createTreeWalker(body, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) {
      const range = document.createRange()
      // A range measures the text itself, which may stick out of its element.
      range.selectNodeContents(walker.currentNode)
      const box = range.getBoundingClientRect()
      // Hidden text and blanks between elements have no width and cannot be cut.
      if (!box.width) continue
      const row = walker.currentNode.parentElement?.closest('.van-cell')
      // Only texts of the same cell are compared. If one ends at 180 and the next begins at 175 on
      // the same line, they overlap by 5 pixels and count as broken; lines that touch by up to 8
      // pixels in height do not.
      const collides = seen.some(
        (other) =>
          row &&
          row === other.row &&
          Math.min(box.right, other.box.right) - Math.max(box.left, other.box.left) > 2 &&
          Math.min(box.bottom, other.box.bottom) - Math.max(box.top, other.box.top) > 8,
      )
      if (collides || isCut(walker.currentNode, box)) broken.push(walker.currentNode.textContent!.trim())
      // Added after the comparison, so a text never collides with itself.
      seen.push({ row, box })
    }
    return broken
  })

/** Gives whoever is signed in a name of one long word, and the first item on sale such a name and a high price. */
async function makeLong(page: Page) {
  const { userID: EmployeeID, storeID: StoreID } = await currentSession(page)
  const employee = await askRecord(page, 'APP_V2MEmployee', { EmployeeID })
  // The whole record goes back, so the other fields keep their values; the new name stands after
  // the spread and wins.
  await post(page, 'EmployeeModify', { ...employee, UpdateFlag: 'U', UserName: NAME })
  // A store without services yields an empty object here, and the change of the service is left
  // out.
  const [{ ProjectID } = {}] = await ask(page, 'APP_V2MService', { Tag: 0 })
  const service = { UpdateFlag: 'U', ProjectID, ProjectDesc: NAME, Price: PRICE, FirstPrice: PRICE }
  if (ProjectID) await post(page, 'APP_V2MServiceModify', service)
  const [{ GoodsID }] = await ask(page, 'APP_V2MGoods', { Tag: 0 })
  await post(page, 'APP_V2MGoodsModify', { UpdateFlag: 'U', GoodsID, GoodsDesc: NAME, Price: PRICE })
  const { MemberID } = await post(page, 'App_V2MemberAdd', { StoreID, UserName: NAME })
  // The arrays belong together by position, and this order has a single line.
  const line = { GoodsID: [GoodsID], GoodsQty: [999], GoodsTotal: [PRICE], GoodsOrderIdx: [1] }
  await post(page, 'APP_TradeGoodsOrderAdd_v2', { StoreID, MemberID, ...line, XianJin: PRICE })
  return { MemberID, UserName: NAME }
}

test('long names and high amounts stay whole on a small phone', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const member = await makeLong(page)
  await open(page, 'order_outsider_add_index', member)
  const sale = front(page)
  await sale.getByRole('button', { name: '+' }).first().click()
  await expect.poll(() => brokenTexts(sale)).toEqual([])
  await tap(page, 'Next')
  await expect(sale.getByRole('switch').first()).toBeVisible()
  await expect.poll(() => brokenTexts(sale)).toEqual([])
  // Opens another page in front, so `front(page)` is asked again from here on.
  await sale.getByRole('button', { name: 'Staff member' }).click()
  await expect(front(page).getByRole('button', { name: 'Add another staff member' })).toBeVisible()
  await expect.poll(() => brokenTexts(front(page))).toEqual([])
})

test('so do they in the order list, the orders of a visit and the menu', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { MemberID } = await makeLong(page)
  await openTab(page, 'Orders')
  await expect(tabPage(page).getByText(NAME).first()).toBeVisible()
  await expect.poll(() => brokenTexts(tabPage(page))).toEqual([])
  const [{ ChargeDay }] = await ask(page, 'App_OrderStd_v3', { StoreID: (await currentSession(page)).storeID })
  await open(page, 'order_detail_index', { ChargeDay, MemberID })
  await expect(front(page).getByText('x999')).toBeVisible()
  await expect.poll(() => brokenTexts(front(page))).toEqual([])

  // This store has its own data, so the long names must be written a second time.
  await logInAs(page, accounts.bistro.owner)
  await makeLong(page)
  await open(page, 'order_catering_kuaican_index')
  await expect(front(page).getByText(NAME)).toBeVisible()
  await expect.poll(() => brokenTexts(front(page))).toEqual([])
})

test('the long words of German neither cut the print log’s dates nor join a printer’s buttons', async ({ page }) => {
  await logInAs(page, accounts.salon.owner, { locale: 'de-DE' })
  const log = await open(page, 'data_setting_print_cloudPrint_printLog')
  await expect(log.getByText('Anderer Zeitraum')).toBeVisible()
  await expect.poll(() => brokenTexts(log)).toEqual([])

  const { storeID: StoreID } = await currentSession(page)
  const printers = await open(page, 'data_setting_print_cloudPrint_index', { StoreID })
  const [edit, test] = await Promise.all(
    ['Bearbeiten', 'Testdruck'].map((name) => printers.getByRole('button', { name }).first().boundingBox()),
  )
  // The gap runs from the right edge of the first button to the left edge of the second: 20 + 100
  // and 130 would leave 10. Buttons that wrap below each other fail as well.
  expect(test!.x - edit!.x - edit!.width).toBeGreaterThan(8)
})

test('the hints of a guest’s appointment are whole beside their labels', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const form = await open(page, 'worker_role1_reserve_outsider_reserve')
  for (const locale of ['en-US', 'es-ES', 'id-ID']) {
    await switchLanguage(page, locale)
    // The hints are measured only once the page has changed its language.
    await expect(form.locator('html')).toHaveAttribute('lang', locale)
    const cut = () =>
      form.locator('input[placeholder]').evaluateAll((inputs: HTMLInputElement[]) => {
        // A placeholder has no box of its own to measure, so a canvas computes its width in the
        // font of the input.
        const ruler = document.createElement('canvas').getContext('2d')!
        return inputs.flatMap((input) => {
          ruler.font = getComputedStyle(input).font
          return ruler.measureText(input.placeholder).width > input.clientWidth ? input.placeholder : []
        })
      })
    await expect.poll(cut).toEqual([])
  }
})
