// What a card gives or a package holds, as the sale shows it before it is changed for one customer.

import { isSame } from '../filters'
import { answerObject } from '../server'
import { withGoodsNames, withServiceNames } from './contents'
import { findProduct } from './products'

answerObject('APP_V2OrderMDebitCard', 'staff', ({ CardID, CardIdx }, data) => {
  const card = findProduct(data.cardProducts, (card) => isSame(card.CardID, CardID))
  const isOfTier = (row: { CardIdx: number }) => isSame(row.CardIdx, CardIdx)
  return {
    $1: card.tiers,
    $2: withServiceNames(data, card.giftServices.filter(isOfTier)),
    $3: withGoodsNames(data, card.giftGoods.filter(isOfTier)),
  }
})

answerObject('APP_V2OrderMTimes', 'staff', ({ CardID }, data) => {
  const { services, goods } = findProduct(data.packageProducts, (product) => isSame(product.CardID, CardID))
  return { $1: withServiceNames(data, services), $2: withGoodsNames(data, goods) }
})
