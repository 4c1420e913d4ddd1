import type { MerchantData } from '../model'
import { addDays } from '../storeTime'
import { planWorkshop, seedDeposits, seedPets } from './addons'
import type { SeedContext } from './context'
import { seedOnline } from './online'
import { planOrders } from './orders'
import { seedFurtherPurchases } from './purchases'
import { seedReservations } from './reservations'
import { planStock } from './stock'
import { planTables } from './tables'
import { HISTORY_DAYS, sceneOf } from './timeline'
import { seedWorkspace } from './workspace'

/**
 * Some months of business, up to a few minutes ago. Runs after the merchant, the catalogue and the members are there:
 * warehouses and stock, every member's cards and packages, orders, tables, appointments and all that follows from them.
 */
export function seedBusiness(data: MerchantData, context: SeedContext) {
  const scene = sceneOf(data, context)
  const { trade, today } = context
  planStock(scene)
  if (trade === 'pet') seedPets(scene)
  if (trade === 'qmei') planWorkshop(scene)
  if (trade === 'canyin') planTables(scene)
  planOrders(scene)
  scene.timeline.run(addDays(today, -HISTORY_DAYS))

  if (!['canyin', 'lingshou', 'fuzhuang'].includes(trade)) seedReservations(scene)
  seedWorkspace(scene)
  seedDeposits(scene)
  seedOnline(scene)
  seedFurtherPurchases(scene)
}
