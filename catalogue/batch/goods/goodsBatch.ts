/*
 * Describes goods to the batch editors: how to list, search and group them, what a row shows, and
 * what each kind of change posts. The editors know only the general shapes from `batchKind`, and
 * the objects here translate those into goods fields and calls. Each `post` receives the chosen
 * ids first and passes them on as `GoodsID`. The texts are language keys, apart from the few that
 * are translated while a row's facts are made.
 */
import { CATEGORY } from '@/controls/categories/categories'
import { translate } from '@/core/language/language'
import { sendEvent } from '@/core/shell/shell'
import type { GoodsRow } from '../../goods/goods'
import type { BatchKind, CategoryChange, NumberChange, Removal, SaleStateChange } from '../batchKind'
import {
  changeGoodsTags,
  deleteManyGoods,
  listBatchGoods,
  moveGoods,
  saveGoodsOrder,
  saveGoodsPrices,
} from '../batchWrites'

/** Such as "500/ml". */
const specOf = ({ Spec, SpecType }: GoodsRow) => [Spec, SpecType].filter(Boolean).join('/')

/** Without the price, for editors whose rows show something else in its place. */
export const briefFactsOf = (row: GoodsRow) => ({ name: row.GoodsDesc, picture: row.Url0 ?? '', notes: [specOf(row)] })

/**
 * A missing price is shown as 0.
 */
const factsOf = (row: GoodsRow) => ({ ...briefFactsOf(row), price: row.Price ?? 0 })

/**
 * The second event is also sent after a batch edit of services.
 */
function afterGoodsBatchEdit() {
  sendEvent('reload_m_goodslist')
  sendEvent('reload_orderOutsider')
}

/**
 * `useTracking` reuses this object and replaces only `fetch`, so a change here also reaches the
 * tracking editors.
 */
export const goodsBatch: BatchKind<GoodsRow> = {
  fetch: listBatchGoods,
  idOf: ({ GoodsID }) => GoodsID,
  // Falls back from the number to the description and then to a fixed key. A number of 0 becomes
  // the text `0`, which counts as present, while null or an empty text moves on to the
  // description.
  categoryKeyOf: ({ CateNO, CateDesc }) => String(CateNO ?? '') || CateDesc || '__uncategorized__',
  searchIn: ({ GoodsDesc, GoodsNO, Barcode }) => [GoodsDesc, GoodsNO, Barcode],
  factsOf,
  announce: afterGoodsBatchEdit,
  texts: {
    onSale: 'batchGoods.sellable',
    offSale: 'batchGoods.offShelf',
    search: 'batchGoods.searchPlaceholder',
    all: 'common.all',
    uncategorized: 'batchGoods.uncategorized',
    selectAll: 'batchGoods.selectAll',
    loading: 'common.loading',
    noRows: 'batchGoods.noGoods',
    selectFirst: 'batchGoods.selectFirst',
    nothingToSave: 'batchGoods.noSavableGoods',
  },
}

/**
 * One category goes to all the chosen goods, so the post carries a single value and no lists.
 */
export const goodsCategory: CategoryChange = {
  Type: CATEGORY.goods,
  post: (GoodsID, CateNO) => moveGoods({ GoodsID, CateNO }),
  texts: {
    button: 'dataSettingCore009.category.modifyCategory',
    title: 'dataSettingCore009.category.selectCategory',
    hint: 'dataSettingCore009.category.applyHint',
    close: 'dataSettingCore009.common.close',
    search: 'dataSettingCore009.category.namePlaceholder',
    noChoices: 'dataSettingCore009.category.noCategories',
    question: 'dataSettingCore009.category.confirmBatchModify',
    busy: 'dataSettingCore009.common.processing',
    done: 'dataSettingCore009.common.processCompleted',
  },
}

/**
 * The field names double as the names of the posted lists, so they must match the form of
 * `saveGoodsPrices`.
 */
export const goodsPrices: NumberChange<GoodsRow, 'OrigPrice' | 'Price'> = {
  fields: [
    { name: 'OrigPrice', label: 'dataSettingCore012.price.originalPrice', currency: true },
    { name: 'Price', label: 'dataSettingCore012.price.salePrice', currency: true },
  ],
  factsOf,
  // Position links a price to its goods: the second number in each list belongs to the second id.
  post: (GoodsID, prices) => saveGoodsPrices({ GoodsID, ...prices }),
  texts: {
    button: 'dataSettingCore012.price.savePrice',
    changeFirst: 'dataSettingCore012.price.modifyFirst',
    question: 'dataSettingCore012.price.confirmSave',
    busy: 'dataSettingCore012.common.processing',
    done: 'dataSettingCore012.common.saveCompleted',
  },
}

export const goodsOrder: NumberChange<GoodsRow, 'OrderIdx'> = {
  fields: [{ name: 'OrderIdx', label: 'dataSettingCore013.sort.order' }],
  // Adds the category to the usual facts. An empty description also gets the translated
  // substitute, as `||` passes over empty text.
  factsOf: (row) => ({
    ...factsOf(row),
    category: row.CateDesc || translate('dataSettingCore013.common.uncategorized'),
  }),
  post: (GoodsID, order) => saveGoodsOrder({ GoodsID, ...order }),
  texts: {
    button: 'dataSettingCore013.sort.saveOrder',
    changeFirst: 'dataSettingCore013.sort.modifyFirst',
    question: 'dataSettingCore013.sort.confirmSave',
    busy: 'dataSettingCore013.common.saving',
    done: 'dataSettingCore013.common.saveCompleted',
  },
}

/**
 * The goods are changed one after another, so a failure halfway leaves the earlier ones changed.
 */
export const goodsSaleState: SaleStateChange = {
  post: changeGoodsTags,
  texts: {
    putOnSale: 'dataSettingCore014.goodsTag.putOnShelf',
    askPutOnSale: 'dataSettingCore014.goodsTag.confirmPutOnShelf',
    takeOffSale: 'dataSettingCore014.goodsTag.takeOffShelf',
    askTakeOffSale: 'dataSettingCore014.goodsTag.confirmTakeOffShelf',
    busy: 'dataSettingCore014.common.processing',
    done: 'dataSettingCore014.common.completed',
  },
}

export const goodsRemoval: Removal = {
  // This call shows no success toast of its own.
  post: (GoodsID) => deleteManyGoods({ GoodsID }),
  texts: {
    button: 'dataSettingCore016.deleteGoods.submit',
    question: 'dataSettingCore016.deleteGoods.confirm',
    busy: 'dataSettingCore016.common.processing',
    done: 'dataSettingCore016.common.completed',
  },
}
