import { readEncodedList } from '@/core/values/percentEscape'
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, colleague, expect, front, logInAs, loseRequest, open, post, postsOf } from '../support'
import { pressBack, tap, test, toast, type Page } from '../support'
import { expectInFront, field, save } from './steps'

const LIST = 'data_setting_goods_goods_saleSkuTemplate_list'

const tick = (page: Page, name: string) => front(page).getByRole('checkbox', { name })
const card = (page: Page, name: string) =>
  front(page).locator('section', { has: page.getByRole('heading', { name, exact: true }) })

async function saveAndReturn(page: Page) {
  await save(page)
  await expectInFront(page, LIST)
}

/** The option groups that a dish offers at the till, and its price with the preselected options. */
async function optionsOf(page: Page, name: string) {
  const { GoodsID } = (await ask(page, 'APP_V2MGoods', { Tag: 0 })).find(({ GoodsDesc }) => GoodsDesc === name)
  const goods = await askRecord(page, 'APP_V2MGoods', { GoodsID })
  const groups = readEncodedList<{ name: string }>(goods.SaleSkuAttrJSON).map(({ name }) => name)
  return { groups, price: goods.SaleSkuAttr_DefaultPrice }
}

test.beforeEach(async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  await open(page, LIST)
})

test('the dishes follow a template as it is linked, edited and deleted', async ({ page }) => {
  await answer(page, 'Create option group template')
  await field(page, 'Group name').fill('Side dish')
  await front(page).getByRole('radio', { name: 'Single select' }).click()
  await field(page, 'Option name').fill('Rice')
  await answer(page, 'Save')
  await expect(toast(page, 'Amount is required')).toBeVisible()
  await field(page, 'Extra charge').fill('2')
  await front(page).getByRole('button', { name: 'Add option' }).click()
  await field(page, 'Option name').last().fill('Naan')
  await saveAndReturn(page)

  await card(page, 'Side dish').getByRole('button', { name: 'Link products' }).click()
  await front(page).getByRole('button', { name: 'Add products' }).click()
  await tick(page, 'Vegetable curry').click()
  await tick(page, 'Roast chicken').click()
  await pressBack(page)
  await expect(front(page).getByText('2 products linked')).toBeVisible()
  await saveAndReturn(page)
  await expect(card(page, 'Side dish')).toContainText('2 products')
  expect(await optionsOf(page, 'Vegetable curry')).toEqual({ groups: ['Spice', 'Side dish'], price: 20 })

  await card(page, 'Side dish').getByRole('button', { name: 'Edit template' }).click()
  await field(page, 'Extra charge').first().fill('2.5')
  await saveAndReturn(page)
  expect(await optionsOf(page, 'Roast chicken')).toEqual({ groups: ['Side dish'], price: 25.5 })

  await tap(page, 'Delete Side dish')
  await answer(page)
  await expect(card(page, 'Side dish')).toHaveCount(0)
  expect(await optionsOf(page, 'Vegetable curry')).toEqual({ groups: ['Spice'], price: 18 })
  expect(await optionsOf(page, 'Roast chicken')).toEqual({ groups: [], price: 23 })
})

test('links change only with a save, and a failed read costs no dish its options', async ({ page }) => {
  const rebuilds = postsOf(page, 'GoodsSaleSkuTemplateInit')
  await card(page, 'Ice').getByRole('button', { name: 'Link products' }).click()
  await tap(page, 'Delete Lemonade')
  await answer(page)
  await front(page).getByRole('button', { name: 'Add products' }).click()
  await expect(tick(page, 'Iced tea')).toBeChecked()
  await expect(tick(page, 'Lemonade')).not.toBeChecked()

  await tick(page, 'Garden salad').click()
  await loseRequest(page, 'APP_V2MGoods')
  await tap(page, 'Done')
  await expect(toast(page, /network/i)).toBeVisible()
  await expect(tick(page, 'Garden salad')).toBeChecked()
  await tap(page, 'Done')
  await expect(front(page).getByRole('button', { name: 'Delete Garden salad' })).toBeVisible()

  await loseRequest(page, 'GoodsSaleSkuTemplateDtl')
  const lost = page.waitForEvent('requestfailed')
  await tap(page, 'Save')
  await answer(page)
  await lost
  await saveAndReturn(page)
  expect(rebuilds).toHaveLength(1)
  expect((await optionsOf(page, 'Garden salad')).groups).toEqual(['Dressing', 'Ice'])
  expect((await optionsOf(page, 'Lemonade')).groups).toEqual([])
})

test('a template is neither saved nor deleted without its dishes, and a plain save changes nothing', async ({
  page,
}) => {
  const posts = postsOf(page, 'GoodsSaleSkuTemplateModify')
  const { SkuTemplateNO } = (await ask(page, 'GoodsSaleSkuTemplateList')).find(
    (row) => row.SkuTemplateDesc === 'Extras',
  )
  const stored = async () => [
    await askRecord(page, 'GoodsSaleSkuTemplateDtl', { SkuTemplateNO }),
    await ask(page, 'GoodsSaleSkuTemplateGoods', { SkuTemplateNO }),
  ]
  const before = await stored()

  await tap(page, 'Delete Extras')
  await loseRequest(page, 'GoodsSaleSkuTemplateGoods')
  const reloaded = page.waitForResponse((response) => response.url().endsWith(`Goods?SkuTemplateNO=${SkuTemplateNO}`))
  await answer(page)
  await reloaded
  expect(posts).toEqual([])

  await page.route('**/GoodsSaleSkuTemplateGoods*', (route) => route.abort())
  await card(page, 'Extras').getByRole('button', { name: 'Edit template' }).click()
  await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
  await page.unrouteAll()
  await front(page).getByRole('button', { name: 'Try again' }).click()
  await saveAndReturn(page)
  expect(await stored()).toEqual(before)
})

test('a deletion that fails halfway can be repeated, and leaves no options on sale', async ({ page }) => {
  await expect(card(page, 'Ice')).toContainText(/Lemonade, |, Lemonade/)
  await loseRequest(page, 'GoodsSaleSkuTemplateInit')
  const reloaded = page.waitForResponse(/GoodsSaleSkuTemplateList/)
  await tap(page, 'Delete Ice')
  await answer(page)
  await reloaded
  expect(await ask(page, 'GoodsSaleSkuTemplateList')).toContainEqual(
    expect.objectContaining({ SkuTemplateDesc: 'Ice' }),
  )

  await tap(page, 'Delete Ice')
  await answer(page)
  await expect(card(page, 'Ice')).toHaveCount(0)
  expect((await optionsOf(page, 'Lemonade')).groups).toEqual([])
})

test('saving a template or its links keeps what a colleague has changed on the dishes meanwhile', async ({ page }) => {
  const other = await colleague(page, accounts.bistro.manager)
  await open(other, LIST)
  const dishes = await ask(page, 'APP_V2MGoods', { Tag: 0 })
  const { GoodsID } = dishes.find(({ GoodsDesc }) => GoodsDesc === 'Lemonade')
  const setPrice = (Price: number) =>
    post(other, 'APP_GoodsPriceBatchModify', { GoodsID: [GoodsID], OrigPrice: [Price], Price: [Price] })

  await card(page, 'Ice').getByRole('button', { name: 'Edit template' }).click()
  await expect(field(page, 'Group name')).toHaveValue('Ice')
  await card(other, 'Extras').getByRole('button', { name: 'Link products' }).click()
  await tap(other, 'Add products')
  await tick(other, 'Lemonade').click()
  await pressBack(other)
  await saveAndReturn(other)
  await setPrice(9)
  const changed = await optionsOf(page, 'Lemonade')
  expect(changed).toEqual({ groups: ['Ice', 'Extras'], price: 9 })
  await field(page, 'Option name').first().fill('No ice at all')
  await saveAndReturn(page)
  expect(await optionsOf(page, 'Lemonade')).toEqual(changed)

  await card(page, 'Ice').getByRole('button', { name: 'Link products' }).click()
  await expect(front(page).getByRole('button', { name: 'Delete Lemonade' })).toBeVisible()
  await card(other, 'Extras').getByRole('button', { name: 'Link products' }).click()
  await tap(other, 'Delete Lemonade')
  await answer(other)
  await saveAndReturn(other)
  await setPrice(8)
  await tap(page, 'Add products')
  await tick(page, 'Garden salad').click()
  await pressBack(page)
  await saveAndReturn(page)
  expect(await optionsOf(page, 'Lemonade')).toEqual({ groups: ['Ice'], price: 8 })
  expect((await optionsOf(page, 'Garden salad')).groups).toEqual(['Dressing', 'Ice'])
  await other.context().close()
})
