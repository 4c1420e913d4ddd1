/*
 * Describes services to the batch editors, as `goodsBatch` does for goods. The list, the row facts
 * and the changes are given in the general shapes of `batchKind`, and each `post` passes the
 * chosen ids on as `ProjectID`. All the editors share the same basic facts, and two of them add
 * the trial price as a note.
 */
import { priceText } from '@/controls/numbers/priceText'
import { CATEGORY } from '@/controls/categories/categories'
import { translate } from '@/core/language/language'
import { sendEvent } from '@/core/shell/shell'
import { listServices, type ServiceRow } from '../../services/services'
import type { BatchKind, CategoryChange, NumberChange, Removal, SaleStateChange } from '../batchKind'
import { changeServiceTags, deleteServices, moveServices, saveServiceOrder, saveServicePrices } from '../batchWrites'

/**
 * The basis for all rows. A missing price becomes 0, and a missing or empty category gets a
 * translated substitute.
 */
const factsOf = ({ ProjectDesc, Price, CateDesc }: ServiceRow) => ({
  name: ProjectDesc,
  price: Price ?? 0,
  category: CateDesc || translate('dataSettingCore011.common.uncategorized'),
})

/**
 * The service list has its own event, while the second is shared with the goods editors.
 */
function afterServiceBatchEdit() {
  sendEvent('reload_m_servicelist')
  sendEvent('reload_orderOutsider')
}

export const serviceBatch: BatchKind<ServiceRow> = {
  fetch: listServices,
  idOf: ({ ProjectID }) => ProjectID,
  // Goes by the number alone, so all services without one fall under the same empty key, whatever
  // their description says. Goods try the description first.
  categoryKeyOf: ({ CateNO }) => String(CateNO ?? ''),
  searchIn: ({ ProjectDesc }) => [ProjectDesc],
  // Spreads the basic facts and adds the trial price, which the row facts have no field for.
  factsOf: (row) => ({
    ...factsOf(row),
    notes: [translate('dataSettingCore005.service.trialPrice', { price: priceText(row.FirstPrice) })],
  }),
  announce: afterServiceBatchEdit,
  texts: {
    onSale: 'dataSettingCore005.service.available',
    offSale: 'dataSettingCore005.service.offShelf',
    search: 'dataSettingCore005.service.searchPlaceholder',
    all: 'dataSettingCore005.common.all',
    uncategorized: 'dataSettingCore005.common.uncategorized',
    selectAll: 'dataSettingCore005.common.selectAll',
    loading: 'dataSettingCore005.common.loading',
    noRows: 'dataSettingCore005.service.noServices',
    selectFirst: 'dataSettingCore005.service.selectFirst',
    nothingToSave: 'dataSettingCore005.service.noneToSave',
  },
}

/**
 * All the chosen services get the same category in one post.
 */
export const serviceCategory: CategoryChange = {
  Type: CATEGORY.services,
  post: (ProjectID, CateNO) => moveServices({ ProjectID, CateNO }),
  texts: {
    button: 'dataSettingCore010.service.modifyCategory',
    title: 'dataSettingCore010.service.selectCategory',
    hint: 'dataSettingCore010.service.applyHint',
    close: 'dataSettingCore010.common.close',
    search: 'dataSettingCore010.service.categoryName',
    noChoices: 'dataSettingCore010.service.noCategories',
    question: 'dataSettingCore010.service.confirmBatchModify',
    busy: 'dataSettingCore010.common.processing',
    done: 'dataSettingCore010.common.completed',
  },
}

/**
 * Uses the basic facts without the note, as the trial price is itself one of the fields to type
 * in.
 */
export const servicePrices: NumberChange<ServiceRow, 'FirstPrice' | 'Price'> = {
  fields: [
    { name: 'FirstPrice', label: 'dataSettingCore011.price.trialPrice', currency: true },
    { name: 'Price', label: 'dataSettingCore011.price.salePrice', currency: true },
  ],
  factsOf,
  // The lists must stay in the order of the ids, since nothing else says which price belongs to
  // which service.
  post: (ProjectID, prices) => saveServicePrices({ ProjectID, ...prices }),
  texts: {
    button: 'dataSettingCore011.price.savePrice',
    changeFirst: 'dataSettingCore011.price.modifyFirst',
    question: 'dataSettingCore011.price.confirmSave',
    busy: 'dataSettingCore011.common.processing',
    done: 'dataSettingCore011.common.saveCompleted',
  },
}

export const serviceOrder: NumberChange<ServiceRow, 'OrderIdx'> = {
  fields: [{ name: 'OrderIdx', label: 'dataSettingCore011.sort.order' }],
  // Here only the position is typed in, so the trial price comes back as a note, with this
  // editor's own wording.
  factsOf: (row) => ({
    ...factsOf(row),
    notes: [translate('dataSettingCore011.sort.trialPrice', { price: priceText(row.FirstPrice) })],
  }),
  // `order` holds one list, `OrderIdx`, with a number for each id.
  post: (ProjectID, order) => saveServiceOrder({ ProjectID, ...order }),
  texts: {
    button: 'dataSettingCore011.sort.saveOrder',
    changeFirst: 'dataSettingCore011.sort.modifyFirst',
    question: 'dataSettingCore011.sort.confirmSave',
    busy: 'dataSettingCore011.common.saving',
    done: 'dataSettingCore011.common.saveCompleted',
  },
}

export const serviceSaleState: SaleStateChange = {
  // One post carries all the ids with a single tag, whereas goods are changed one by one.
  post: (ProjectID, Tag) => changeServiceTags({ ProjectID, Tag }),
  texts: {
    putOnSale: 'dataSettingCore015.tag.putOnShelf',
    askPutOnSale: 'dataSettingCore015.tag.confirmPutOnShelf',
    takeOffSale: 'dataSettingCore015.tag.takeOffShelf',
    askTakeOffSale: 'dataSettingCore015.tag.confirmTakeOffShelf',
    busy: 'dataSettingCore015.common.processing',
    done: 'dataSettingCore015.common.completed',
  },
}

export const serviceRemoval: Removal = {
  // As with goods, the call itself shows no success toast.
  post: (ProjectID) => deleteServices({ ProjectID }),
  texts: {
    button: 'dataSettingCore017.deleteService.submit',
    question: 'dataSettingCore017.deleteService.confirm',
    busy: 'dataSettingCore017.common.processing',
    done: 'dataSettingCore017.common.completed',
  },
}
