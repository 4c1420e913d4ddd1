/*
 * Holds the state of one prepaid sale, from loading the catalogue to closing the window after the
 * sale. What differs between cards and packages comes in through the options, and everything works
 * on one reactive order. The catalogue's settings are copied into that order on arrival, the
 * toggles fill it, `calcTotal` settles it and `submit` posts it.
 */
import { computed, reactive, ref, watch } from 'vue'
import { createOrderValue, type OrderConfirmValue } from '@/checkout/order/orderValue'
import { calcTotals } from '@/checkout/order/totals'
import { firstPayField, payInOne } from '@/checkout/payment/paySplit'
import { useSaleSubmit } from '@/checkout/sale/useSaleSubmit'
import { currentSession } from '@/core/backend/session'
import { storeNow } from '@/core/backend/storeClock'
import type { Booking } from '@/core/booking/booking'
import { useLoaded } from '@/core/composables/useLoaded'
import { useReloadOnReturn } from '@/core/composables/useReloadOnReturn'
import { translate } from '@/core/language/language'
import { $reloadPage } from '@/core/navigation/reloadPage'
import { alert } from '@/core/ui/dialogs'
import { closeWindow } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import type { SaleOccasion, Seller } from './prepaidOrder'
import type { PrepaidCatalogue, PrepaidProduct, PrepaidSold } from './prepaidProducts'
import type { PrepaidTexts } from './prepaidTexts'

interface Options<Catalogue> {
  MemberID: Code | undefined
  texts: PrepaidTexts
  load: () => Promise<Catalogue>
  /** Returns the settings that the order takes from the catalogue. */
  termsOf: (catalogue: Catalogue) => Partial<OrderConfirmValue>
  /** The event that says that the products have changed. The page then starts again, with an empty order. */
  reloadOn: 'reload_order_debitcard_add' | 'reload_order_times_add'
  /** Returns the key of a product's order line. */
  keyOf: (product: PrepaidProduct) => string
  toggle: (order: OrderConfirmValue, product: PrepaidProduct, seller: Seller) => void
  /**
   * Builds the booking from the order as it stands at submission.
   */
  post: (order: OrderConfirmValue, occasion: SaleOccasion) => Booking<PrepaidSold>
  successText: () => string
}

/** The state of a card sale or package sale, for `<PrepaidSalePage>`. */
export function usePrepaidSale<Catalogue extends PrepaidCatalogue>(options: Options<Catalogue>) {
  const { MemberID, texts, keyOf } = options
  const { userID, userName, storeID: StoreID } = currentSession()

  // Reactive, so that lines added by the plain toggle functions also update `picked` and
  // `isPicked`.
  const order = reactive(createOrderValue())
  const step = ref(0)
  const picked = computed(() => Object.keys(order.data).length)

  const { loaded, failed, load } = useLoaded(options.load, () => ({ text: translate(texts.loading), blocksTaps: true }))
  const catalogue = computed<PrepaidCatalogue | undefined>(() => loaded.value)
  // Set up before the load starts, as a watcher like this reports changes only. The commission
  // setting is merged last and so wins over the same field from `termsOf`.
  watch(loaded, (found) => {
    if (found) Object.assign(order, options.termsOf(found), { saleCommissionCardType: found.SaleCommissionCardType })
  })
  void load()
  // The arrow function is needed: `restart` is declared further down, and naming it directly here
  // would throw.
  useReloadOnReturn([options.reloadOn], () => restart())

  const isPicked = (product: PrepaidProduct) => keyOf(product) in order.data
  const toggle = (product: PrepaidProduct) => options.toggle(order, product, { userID, userName })

  // Totals come first, because the payment field is filled with the amount that they give.
  function calcTotal(isPaying: boolean) {
    calcTotals(order)
    if (isPaying) payInOne(order.pay, firstPayField(order))
  }

  const { submit, submitting, restart } = useSaleSubmit({
    texts,
    sale: () => order,
    isEmpty: () => !picked.value,
    // The time is read on each call, so it is that of the submission and not of the opening of the
    // page.
    post: () => options.post(order, { StoreID, MemberID, now: storeNow().toDate() }),
    // The order list isn't waited for, but the message is, so the window closes only after it.
    async done() {
      void $reloadPage.orderList()
      await alert({ msg: options.successText() })
      await closeWindow()
    },
  })

  return { texts, order, step, picked, catalogue, failed, load, isPicked, toggle, calcTotal, submit, submitting }
}

export type PrepaidSale = ReturnType<typeof usePrepaidSale>
