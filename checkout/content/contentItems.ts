/*
 * Fetches from the backend what cards and packages can contain and what a given one does contain.
 * The picker's list is brought to one shape for services and goods, while stored contents go
 * through `groupbyGroupNO`, which turns rows into entries and groups.
 */
import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'
import { groupbyGroupNO, type StoredGoods, type StoredService } from './contentMap'

interface Listed {
  Price: Amount
  CateNO: Code
  CateDesc: string
}

/** An item of the catalogue that a card or package can contain. */
export interface ContentItem extends Listed {
  id: Code
  desc: string
}

/**
 * The backend's results are told apart only by position: services come first here, goods second.
 */
interface ItemLists {
  $1: Array<Listed & { ProjectID: Code; ProjectDesc: string }>
  $2: Array<Listed & { GoodsID: Code; GoodsDesc: string }>
}

export async function listContentItems() {
  const { $1: services, $2: goods } = await $frame.getDataObjectData<ItemLists>('APP_V2MTimes_Select')
  return {
    service: services.map((row): ContentItem => ({ ...row, id: row.ProjectID, desc: row.ProjectDesc })),
    goods: goods.map((row): ContentItem => ({ ...row, id: row.GoodsID, desc: row.GoodsDesc })),
  }
}

/** What a card gives at one of its top-up amounts. */
export async function loadCardContent({ CardID, CardIdx }: { CardID?: Code; CardIdx?: Code }) {
  // For a card, services and goods are the second and third results, whereas a package has them
  // first and second. Mixing up the two would read rows of one kind as the other.
  const { $2: services, $3: goods } = await $frame.getDataObjectData<{ $2: StoredService[]; $3: StoredGoods[] }>(
    'APP_V2OrderMDebitCard',
    { CardID, CardIdx },
  )
  return groupbyGroupNO(services, goods)
}

export async function loadPackageContent({ CardID }: { CardID?: Code }) {
  const { $1: services, $2: goods } = await $frame.getDataObjectData<{ $1: StoredService[]; $2: StoredGoods[] }>(
    'APP_V2OrderMTimes',
    { CardID },
  )
  return groupbyGroupNO(services, goods)
}
