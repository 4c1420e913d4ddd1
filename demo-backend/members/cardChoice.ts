/*
 * Lists what a member can use at the till: walletOf picks the cards and packages still usable on
 * the store's current day, and the handler adds names, prices and days of last use. A usable
 * package goes to $2 if it has a sale price and to $4 if that is missing or 0.
 */
import type { UsableCards } from '@/sales/records/memberCards'
import type { MerchantData } from '../model'
import { answerObject } from '../server'
import { today } from '../storeTime'
import { walletOf } from './figures'
import { findMember } from './members'

/** The day of a package's last use; empty until then. */
const lastUseOf = ({ useMovements }: MerchantData, PaperNO: string) =>
  useMovements.findLast((use) => use.PaperNO === PaperNO && !use.Voided)?.ChargeDay ?? ''

/** What a member can pay or be served with now. */
answerObject<UsableCards>('App_V2MemberCardSelectDos', 'staff', (parameters, data, { store }) => {
  const { MemberID } = findMember(data, parameters.MemberID)
  const { usableCards, usablePackages } = walletOf(data, MemberID, today(store))
  const packages = usablePackages.map((item) => ({ ...item, LastDay: lastUseOf(data, item.PaperNO) }))
  return {
    $1: usableCards.map((card) => {
      // A card whose product or tier is not found stays in the list, with an empty name or a price
      // of 0.
      const product = data.cardProducts.find(({ CardID }) => CardID === card.CardID)
      const tier = product?.tiers.find(({ CardIdx }) => CardIdx === card.CardIdx)
      return { ...card, CardDesc: product?.CardDesc ?? '', SalePrice: tier?.CardSalePrice ?? 0 }
    }),
    $2: packages.filter(({ SalePrice }) => SalePrice),
    $3: [],
    $4: packages.filter(({ SalePrice }) => !SalePrice),
  }
})
