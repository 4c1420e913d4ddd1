/*
 * Tells a runner which states of each catalogue screen to show, and how to reach them. Every key
 * of the exported object is a screen name, and its value is one example or a list of named ones.
 * An example gives the account to log in with, and may give the parameters to open the screen with
 * and an action to perform once it is open. Parameters are either a plain object or a function
 * that asks the backend for a row, so that no record number is written here.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, type Example, type Examples, type Page } from '../support'

/** The parameters that open the first row of a query in its editor. */
const editFirst = (query: string, key: string, filter: Record<string, number>) => async (page: Page) => {
  const [row] = await ask(page, query, filter)
  return { ...filter, UpdateFlag: 'U', [key]: row[key] }
}

const salon = accounts.salon.owner
const bistro = accounts.bistro.owner
/**
 * A function like this holds no row, so several examples can share it and each use asks again.
 */
const firstCard = editFirst('APP_V2MDebitCard', 'CardID', { Tag: 0 })
/**
 * With an empty filter the parameters are just UpdateFlag and SkuTemplateNO.
 */
const firstTemplate = editFirst('GoodsSaleSkuTemplateList', 'SkuTemplateNO', {})

const shop = accounts.shop.owner

/** A batch editor as it opens, and with its sheet open for all rows. */
const withSheet = (account: string): Example[] => [
  { name: 'list', account },
  {
    name: 'sheet',
    account,
    // The sheet needs a selection first, so a row is ticked before the last footer button is
    // pressed. Waiting for the dialog keeps the action from ending before the sheet is there.
    async act(screen) {
      await screen.getByRole('checkbox').first().click()
      await screen.locator('footer button').last().click()
      await screen.getByRole('dialog').waitFor()
    },
  },
]

/**
 * With satisfies the object is checked against Examples but keeps its own exact type. An entry
 * with more than one state is a list, and the names in it tell the states apart.
 */
export default {
  data_setting_goods_debitcard_detail: [
    { name: 'new', account: salon, params: { UpdateFlag: 'I' } },
    { name: 'gifts', account: salon, params: firstCard, act: (screen) => screen.getByRole('tab').last().click() },
  ],
  data_setting_goods_debitcard_list: { account: salon },
  data_setting_goods_goods_saleSkuTemplate_edit: { account: bistro, params: firstTemplate },
  data_setting_goods_goods_saleSkuTemplate_list: { account: bistro },
  data_setting_goods_goods_saleSkuTemplate_relation: [
    { name: 'linked', account: bistro, params: firstTemplate },
    {
      name: 'picker',
      account: bistro,
      params: firstTemplate,
      // Opens the picker on top of the same template that the 'linked' example shows.
      act: (screen) => screen.locator('.count button').click(),
    },
  ],
  data_setting_goods_times_detail: { account: salon, params: editFirst('APP_V2MTimes', 'CardID', { Tag: 0 }) },
  data_setting_goods_times_list: { account: salon },
  data_setting_goods_track_detail: {
    account: salon,
    // Takes the last template instead of the first, so editFirst does not fit here. Type is passed
    // on next to the number, as editFirst does with its filter. An empty answer would make the
    // destructuring throw.
    async params(page) {
      const { TrackTemplateID } = (await ask(page, 'APP_V2Track', { Type: 2 })).at(-1)
      return { UpdateFlag: 'U', TrackTemplateID, Type: 2 }
    },
  },
  data_setting_goods_track_list: { account: salon, params: { Type: 2 } },
  data_setting_goods_track_select: { account: salon, params: { Type: 2 } },
  data_setting_goods_cate_detail: [
    { name: 'service', account: accounts.salon.owner, params: editFirst('APP_V2MCate', 'CateNO', { Type: 2 }) },
    { name: 'new area', account: accounts.salon.owner, params: { UpdateFlag: 'I', Type: 13 } },
  ],
  data_setting_goods_cate_goods_sort_index: { account: accounts.salon.owner },
  data_setting_goods_cate_list: { account: accounts.salon.owner, params: { Type: 2 } },
  data_setting_goods_cate_select: { account: accounts.salon.owner, params: { Type: 2 } },
  data_setting_goods_cate_service_sort_index: { account: accounts.salon.owner },
  data_setting_goods_goods_detail: [
    { name: 'stored', account: accounts.salon.owner, params: editFirst('APP_V2MGoods', 'GoodsID', { Tag: 0 }) },
    { name: 'new', account: accounts.salon.owner, params: { UpdateFlag: 'I' } },
  ],
  data_setting_goods_goods_detail_canyin: {
    account: accounts.bistro.owner,
    params: editFirst('APP_V2MGoods', 'GoodsID', { Tag: 0 }),
  },
  data_setting_goods_goods_list: { account: accounts.salon.owner },
  data_setting_goods_service_detail: {
    account: accounts.salon.owner,
    params: editFirst('APP_V2MService', 'ProjectID', { Tag: 0 }),
  },
  data_setting_goods_service_list: { account: accounts.salon.owner },
  data_setting_goods_spec_detail: {
    account: accounts.salon.owner,
    params: editFirst('APP_V2MSpec', 'SpecNO', { Type: 0 }),
  },
  data_setting_goods_spec_list: { account: accounts.salon.owner, params: { Type: 0 } },
  data_setting_goods_spec_select: { account: accounts.salon.owner, params: { Type: 0 } },
  data_setting_goods_goods_batch_index: { account: shop },
  data_setting_goods_goods_batch_batch_manage_index: { account: shop },
  data_setting_goods_goods_batch_cate_index: withSheet(shop),
  data_setting_goods_goods_batch_delete_index: { account: shop },
  data_setting_goods_goods_batch_distribution_index: withSheet(bistro),
  data_setting_goods_goods_batch_expire_index: withSheet(shop),
  data_setting_goods_goods_batch_price_index: { account: shop },
  data_setting_goods_goods_batch_sort_index: { account: shop },
  data_setting_goods_goods_batch_spec_index: withSheet(shop),
  data_setting_goods_goods_batch_tag_index: { account: shop },
  data_setting_goods_service_batch_index: { account: salon },
  data_setting_goods_service_batch_cate_index: withSheet(salon),
  data_setting_goods_service_batch_delete_index: { account: salon },
  data_setting_goods_service_batch_price_index: { account: salon },
  data_setting_goods_service_batch_sort_index: { account: salon },
  data_setting_goods_service_batch_tag_index: { account: salon },
} satisfies Examples
