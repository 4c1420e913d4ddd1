import type { Numbering } from '../numbers'
import { emptyAddons, type AddonsPart } from './addons'
import { emptyCatalogue, type CataloguePart } from './catalogue'
import { emptyMembers, type MembersPart } from './members'
import { emptyMerchant, type Merchant, type MerchantPart } from './merchant'
import { emptyOrders, type OrdersPart } from './orders'
import { emptyReservations, type ReservationsPart } from './reservations'
import { emptyStock, type StockPart } from './stock'
import { emptyTables, type TablesPart } from './tables'
import { emptyWorkspace, type WorkspacePart } from './workspace'

export * from './addons'
export * from './catalogue'
export * from './members'
export * from './merchant'
export * from './orders'
export * from './reservations'
export * from './stock'
export * from './tables'
export * from './workspace'

/** All that one merchant's backend keeps. The tables refer to each other by key, never by reference. */
export interface MerchantData
  extends
    Numbering,
    MerchantPart,
    CataloguePart,
    MembersPart,
    OrdersPart,
    TablesPart,
    ReservationsPart,
    WorkspacePart,
    StockPart,
    AddonsPart {}

/** Every part gives its empty tables: a merchant that has just registered starts with them. */
export const emptyMerchantData = (merchant: Merchant): MerchantData => ({
  lastNumber: (Number(merchant.MerchantNO) % 10_000) * 1_000_000, // no key means something to two merchants
  ...emptyMerchant(merchant),
  ...emptyCatalogue(),
  ...emptyMembers(),
  ...emptyOrders(),
  ...emptyTables(),
  ...emptyReservations(),
  ...emptyWorkspace(),
  ...emptyStock(),
  ...emptyAddons(),
})
