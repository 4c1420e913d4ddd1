import { computed, reactive, ref } from 'vue'
import { giftEntries, giftLine, isUseBooked } from '@/checkout/gifts/giftEntries'
import type { GiftEntry, GiftItem, LatestUse } from '@/checkout/gifts/giftEntries'
import { addLine, removeAllLines } from '@/checkout/order/orderLines'
import { createOrderValue, type OrderLine } from '@/checkout/order/orderValue'
import { reloadAfterSale } from '@/checkout/sale/useSaleSubmit'
import { memberName } from '@/controls/members/memberWords'
import { currentSession } from '@/core/backend/session'
import { useLoaded } from '@/core/composables/useLoaded'
import { translate } from '@/core/language/language'
import { alert } from '@/core/ui/dialogs'
import { closeWindow } from '@/core/ui/windows'
import type { GiftKind } from './cardCatalogue'
import { defaultPets } from './cardLines'

type Gifts = [services: GiftItem[] | null, goods: GiftItem[] | null]

/** The order and the card data of a page that pays from a member's balance. */
export function useConsumption<Catalogue extends LatestUse>(
  fetch: () => Promise<Catalogue>,
  giftsIn: (catalogue: Catalogue) => Gifts,
) {
  const seller = currentSession()
  const order = reactive(createOrderValue())
  const step = ref(0)
  const picked = computed(() => Object.keys(order.data).length)

  const {
    loaded: catalogue,
    failed,
    load: get_data,
  } = useLoaded(fetch, () => ({ text: translate('orderDebitcard.message.loading'), blocksTaps: true }))

  /** Adds a line, with the commission rates of `item`. */
  const add = (key: string, line: Partial<OrderLine> & Pick<OrderLine, 'type' | 'desc'>, item: object) =>
    addLine(order, key, line, { item, seller, isPaidByCard: true })

  function addGift(type: GiftKind, entry: GiftEntry, item: GiftItem) {
    const pet = type === 'give_service' && entry.children.length === 1 ? defaultPets(order) : []
    add(entry.RowID, { type, ...giftLine(item), pet }, entry)
  }

  /**
   * After a lost answer. Gifts that are found counted end the order: the customer's next one is not a second try. Any
   * other order stays as it is, since another balance would make the next try a different one.
   */
  async function reload() {
    if (!catalogue.value) return false
    const current = await fetch()
    const [before, after] = [catalogue.value, current].map((one) => giftEntries(...giftsIn(one)))
    if (!isUseBooked(order, before!, after!, current)) return false
    removeAllLines(order)
    step.value = 0
    await get_data()
    return true
  }

  return { order, step, picked, catalogue, failed, get_data, reload, add, addGift, StoreID: seller.storeID }
}

/** Reloads the open pages that show the card or the order, tells the user and closes the window. */
export async function announceConsumption(UserName?: string) {
  reloadAfterSale()
  await alert({ msg: translate('orderDebitcard.message.consumeSuccess', { memberName: memberName(UserName) }) })
  await closeWindow()
}
