import type Decimal from 'decimal.js'
import { discounted, type Discount } from '@/checkout/counter/discount'
import { toCents } from '@/checkout/order/totals'
import { moneyText } from '@/controls/numbers/moneyText'
import { useBooking } from '@/core/composables/useBooking'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf, translate } from '@/core/language/language'
import { $cloudPrint } from '@/core/orders/cloudPrint'
import { isAgreed } from '@/core/ui/dialogs'
import { closeWindow } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { openAmount, paidBefore, preBillOf, type TableOrder } from './settlement'
import {
  cancelTable,
  changeDishPrice,
  changeOrderDiscount,
  createOrder,
  lineKey,
  voidDish,
  type TableLine,
} from './tableOrders'
import { reloadAfterClosing, withRefund, type LoadedTableOrder } from './useTableOrder'

type Void = [line: TableLine, qty: number, print: boolean]

/** What a waiter does to an open order, except paying it. A failure reloads, since another phone may be the reason. */
export function useOrderChanges(TableNO: Code, { order, failed, get_data, refresh }: LoadedTableOrder) {
  const text = textsOf('orderCore002.table')
  const busyText = () => translate('orderCore002.common.saving')

  async function refreshAndRethrow(failure: unknown): Promise<never> {
    await refresh()
    throw failure
  }

  const printVoid = ({ PaperNO, Idx, RelContentID }: TableLine, qty: number) =>
    $cloudPrint.printKitchenByGoodsId_cancel(PaperNO, Idx, RelContentID, qty)

  let lastVoid: Void
  const { submit: voidLine } = useBooking<Void, unknown>({
    check: (line, qty) => qty > 0 && readAmount(line.Number).gte(qty),
    post(line, qty, print) {
      lastVoid = [line, qty, print]
      return voidDish(line, qty)
    },
    async reload() {
      const [line, qty, print] = lastVoid
      await refresh()
      const left = order.value?.$1.find((other) => lineKey(other) === lineKey(line))?.Number
      const isVoided = !!order.value && readAmount(line.Number).minus(qty).equals(readAmount(left))
      if (isVoided && print) void printVoid(line, qty)
      return isVoided
    },
    refused: refresh,
    abandon: get_data,
    async done(_reply, line, qty, print) {
      if (print) void printVoid(line, qty)
      await get_data()
      // With nothing left on the table, the guests get their money back, unless they order something else.
      if (order.value?.$1.length === 0 && !paidBefore(order.value).isZero()) void cancel(order.value)
    },
  })

  const { submit: expedite } = useSubmit({
    ask: () => text('confirmRush'),
    post: ({ PaperNO, Idx, RelContentID, SKU, SKUKV }: TableLine) =>
      $cloudPrint.printKitchenByGoodsId(PaperNO, Idx, RelContentID, { SKU, SKUKV }),
  })

  const named = (label: 'original' | 'afterDiscount', amount: Amount) =>
    `${translate(`orderCore007.discount.${label}`)} ${moneyText(amount)}`

  const { submit: discountDish } = useSubmit({
    ask: (line, price) => named('afterDiscount', readAmount(price).times(readAmount(line.Number))),
    busyText,
    post: (line: TableLine, price: string) => changeDishPrice(line.PaperNO, line, price).catch(refreshAndRethrow),
    done: get_data,
  })

  const totalWith = (discount: Discount) => toCents(discounted(order.value?.Amount, discount))
  let agreedTotal: Decimal

  function askForTotal(discount: Discount) {
    agreedTotal = totalWith(discount)
    return `${named('original', order.value?.Amount)}\n${named('afterDiscount', agreedTotal)}`
  }

  /** Asks again if the total has changed since, because a colleague has added a dish. */
  async function checkTotal(discount: Discount): Promise<boolean> {
    await refresh()
    // The user has been told of a failed read. The page itself says that the order was closed.
    if (failed.value || !order.value) return false
    if (totalWith(discount).equals(agreedTotal)) return true
    return (await isAgreed(askForTotal(discount))) && checkTotal(discount)
  }

  const { submit: discountOrder } = useSubmit({
    ask: askForTotal,
    lastCheck: checkTotal,
    busyText,
    post(_discount: Discount) {
      const { PaperNO, Amount } = order.value!
      return changeOrderDiscount(PaperNO, readAmount(Amount).minus(agreedTotal).toFixed(2)).catch(refreshAndRethrow)
    },
    done: get_data,
  })

  const printBill = ({ PaperNO }: TableOrder) => $cloudPrint.printPreOrder(PaperNO)
  const { submit: bookAndPrintBill } = useBooking({
    ask: () => text('confirmPreOrder'),
    post: (bill: TableOrder) => createOrder(preBillOf(bill)),
    refused: refresh,
    abandon: refresh,
    done: (_reply, bill) => printBill(bill),
  })
  const { submit: onlyPrintBill } = useSubmit({ ask: () => text('confirmPreOrder'), post: printBill })

  /** Without anything left to pay, the bill is only printed, since posting it would settle the table. */
  const printPreOrder = (bill: TableOrder) => (openAmount(bill).isZero() ? onlyPrintBill(bill) : bookAndPrintBill(bill))

  const { submit: cancel } = useSubmit({
    ask: (bill) => ({ msg: withRefund(text('confirmCancel'), { ...bill, isRefunded: true }), danger: true }),
    busyText,
    post: (bill: TableOrder) =>
      cancelTable({ TableNO, PaperNO: bill.PaperNO, Received: bill.Received }).catch(refreshAndRethrow),
    announce: reloadAfterClosing,
    done: () => closeWindow(),
  })

  return { voidLine, expedite, discountDish, discountOrder, printPreOrder, cancel }
}
