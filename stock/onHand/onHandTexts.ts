/*
 * Holds the labels in which the goods and consumables lists differ, so that code can look them up
 * by kind instead of branching.
 */
import type { TextKey } from '@/core/language/textKeys'
import type { OnHandKind } from './stockOnHand'

type Text = 'placeholder' | 'search' | 'loading' | 'noData' | 'close' | 'actions' | 'name' | 'type'

/**
 * The nested `Record` makes the compiler demand every label for both kinds. The values are text
 * keys, which still have to be translated.
 */
export const ON_HAND_TEXTS: Record<OnHandKind, Record<Text, TextKey>> = {
  goods: {
    placeholder: 'stockList.goodsPlaceholder',
    search: 'stockList.search',
    loading: 'stockList.loading',
    noData: 'stockList.noGoodsStock',
    close: 'stockList.close',
    actions: 'stockList.action',
    name: 'stockList.goodsName',
    type: 'stockList.type',
  },
  consumable: {
    placeholder: 'stockList.consumablePlaceholder',
    search: 'common.query',
    loading: 'common.loading',
    noData: 'stockList.noConsumable',
    close: 'common.close',
    actions: 'common.operation',
    name: 'stockList.consumableName',
    type: 'common.type',
  },
}
