import { computed, ref, watch } from 'vue'
import type { OrderPay } from '@/checkout/order/orderValue'
import { isPaidInFull, payFields, payInOne } from '@/checkout/payment/paySplit'
import { currentSession } from '@/core/backend/session'
import { useBooking } from '@/core/composables/useBooking'
import { useEditor } from '@/core/composables/useEditor'
import { useSubmit } from '@/core/composables/useSubmit'
import { textsOf, translate } from '@/core/language/language'
import { $reloadPage } from '@/core/navigation/reloadPage'
import { sendEvent, useShellEvent } from '@/core/shell/shell'
import { alert } from '@/core/ui/dialogs'
import { holdBack } from '@/core/ui/holdBack'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import { isCode } from '@/core/values/codes'
import {
  addLine,
  assignUnhandled,
  blankWorkOrder,
  firstUnhandledLine,
  LINE_KINDS,
  savedFields,
  takeChanges,
  takeVehicle,
  totalOf,
  workOrderOf,
  type CarWorkOrder,
} from './workOrderDraft'
import {
  changeWorkState,
  deleteWorkOrder,
  loadWorkOrder,
  modifyWorkOrder,
  newWorkOrder,
  settlement,
  WORK_STATE,
} from './workOrders'

const text = textsOf('qmei')

function refuse(message: string, duration = 2000) {
  $toast.text(message, { duration })
  return false
}

function checkOrder(order: CarWorkOrder) {
  if (!order.CarID) return refuse(text('construction.modify.pleaseSelectCar'))
  if (!order.service_id.length && !order.goods_id.length) return refuse(text('construction.modify.pleaseAddItem'))
  const unhandled = firstUnhandledLine(order)
  return !unhandled || refuse(text('construction.modify.handlerRequired', { name: unhandled.desc }))
}

const announce = () => sendEvent('reload_ConstructionList')

async function leave() {
  announce()
  await closeWindow()
}

/** A work order with all its steps: save, delete, finish, settle and hand over. */
export function useWorkOrder(mode: 'I' | 'U' | 'V', PaperNO?: string) {
  const { storeID: StoreID, userID, userName } = currentSession()
  const isNew = mode === 'I'

  /** All numbers as text: the backend may return them in either form. */
  const contentOf = (order: CarWorkOrder) =>
    JSON.stringify(savedFields(order), (_key, value: unknown) => (typeof value === 'number' ? String(value) : value))
  /** The order as this page last read or stored it. */
  let known: CarWorkOrder | undefined
  /** What this page has sent since then. After a lost answer, any of it may be stored. */
  let unconfirmed: string[] = []

  const isChanged = (order: CarWorkOrder) => !known || unconfirmed.length > 0 || contentOf(order) !== contentOf(known)

  function remember(order: CarWorkOrder) {
    known = order
    unconfirmed = []
  }

  async function store(order: CarWorkOrder, showToast = true) {
    const sent: CarWorkOrder = JSON.parse(JSON.stringify(order))
    unconfirmed.push(contentOf(sent))
    await modifyWorkOrder({ StoreID, PaperNO, ...savedFields(sent) }, showToast)
    remember(sent)
  }

  async function read() {
    const order = workOrderOf(await loadWorkOrder(PaperNO))
    remember(structuredClone(order))
    return order
  }

  /** Several people work on one order. Returns `false` if somebody has changed it, and the user has to look at it again. */
  async function isUpToDate(order: CarWorkOrder) {
    if (!known) return true
    const before = known
    const ownVersions = [contentOf(before), ...unconfirmed]
    const stored = await read()
    if (ownVersions.includes(contentOf(stored))) return true
    takeChanges(order, before, stored)
    await alert({ msg: text('construction.modify.changedElsewhere') })
    return false
  }

  const editor = useEditor<CarWorkOrder>({
    isNew,
    blank: blankWorkOrder,
    load: read,
    check: checkOrder,
    lastCheck: isUpToDate,
    save: (order) => store(order),
    remove: () => deleteWorkOrder(PaperNO),
    announce,
  })
  const { draft } = editor

  const isIn = (state: keyof typeof WORK_STATE) => mode === 'U' && isCode(draft.value?.Tag, WORK_STATE[state])
  const isEditable = computed(() => isNew || isIn('inProgress') || isIn('finished'))
  const editableOrder = computed(() => (isEditable.value ? draft.value : undefined))

  const pay = ref<OrderPay>({ amount: 0, xianjin: 0, qrcode: 0 })

  for (const kind of LINE_KINDS) {
    watch(
      () =>
        draft.value && JSON.stringify(Object.values(draft.value[kind]).map(({ id, price, qty }) => [id, price, qty])),
      () => {
        if (!editableOrder.value) return
        assignUnhandled(editableOrder.value, kind, { id: userID, name: userName })
        pay.value.amount = totalOf(editableOrder.value)
        payInOne(pay.value, 'xianjin')
      },
    )
  }

  useShellEvent('select_car', (vehicle) => editableOrder.value && takeVehicle(editableOrder.value, vehicle))
  useShellEvent('addAfterCallBackProject', ({ ProjectID: id, ProjectDesc: desc, Price: price }) => {
    if (editableOrder.value && id) addLine(editableOrder.value, 'service', { id, desc, price })
  })
  useShellEvent('addAfterCallBackGoods', ({ GoodsID: id, GoodsDesc: desc, Price: price }) => {
    if (editableOrder.value && id) addLine(editableOrder.value, 'goods', { id, desc, price })
  })

  /** Whether the order on the screen is stored, or can be. Otherwise it tells the user what is missing. */
  const checkChanges = (order: CarWorkOrder) => !isEditable.value || !isChanged(order) || checkOrder(order)

  /** Finishing and settling act on the stored order, so what is on the screen has to be stored first. */
  async function saveChanges(order: CarWorkOrder) {
    if (!isEditable.value) return
    if (!(await isUpToDate(order))) return false
    if (!isChanged(order)) return
    const releaseBack = holdBack()
    const clearToast = $toast.loading(translate('common.saving'), { blocksTaps: true })
    await store(order, false).finally(clearToast).finally(releaseBack)
    announce()
  }

  const creating = useBooking<[order: CarWorkOrder], unknown>({
    check: checkOrder,
    ask: () => ({}),
    post: (order) => newWorkOrder({ StoreID, ...savedFields(order) }),
    reload: () => void announce(),
    abandon: leave,
    done: leave,
  })

  const moving = useSubmit<[order: CarWorkOrder, state: number], unknown>({
    check: checkChanges,
    ask: () => ({}),
    lastCheck: saveChanges,
    busyText: () => translate('common.saving'),
    post: (_order, state) => changeWorkState(PaperNO, state),
    announce,
    done: leave,
  })

  const settling = useBooking<[order: CarWorkOrder], unknown>({
    check: () =>
      isPaidInFull(pay.value) ||
      refuse(text('construction.modify.amountOnlyEqual', { amount: String(pay.value.amount) }), 5000),
    ask: () => (Number(pay.value.qrcode) ? text('construction.modify.qrCollectedLater') : {}),
    lastCheck: saveChanges,
    post: () => settlement({ PaperNO, StoreID, ...payFields(pay.value) }),
    reload: () => void announce(),
    abandon: leave,
    done() {
      void $reloadPage.orderList()
      return leave()
    },
  })

  return {
    editor,
    isIn,
    isEditable,
    pay,
    checkChanges,
    save: (order: CarWorkOrder) => (isNew ? creating.submit(order) : editor.save()),
    saving: isNew ? creating.submitting : editor.saving,
    finish: (order: CarWorkOrder) => moving.submit(order, WORK_STATE.finished),
    handOver: (order: CarWorkOrder) => moving.submit(order, WORK_STATE.handedOver),
    settle: settling.submit,
    settling: settling.submitting,
  }
}
