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
import { logFailure } from '@/core/ui/failures'
import { holdBack } from '@/core/ui/holdBack'
import { seesAll } from '@/core/ui/seesAll'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import { isCode } from '@/core/values/codes'
import { trackVersions } from '@/core/values/versions'
import {
  addLine,
  assignUnhandled,
  blankWorkOrder,
  firstUnhandledLine,
  lineAmount,
  LINE_KINDS,
  mergeWorkOrders,
  savedFields,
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

  const read = async () => workOrderOf(await loadWorkOrder(PaperNO))
  const isOpen = ({ Tag }: CarWorkOrder) => isCode(Tag, WORK_STATE.inProgress, WORK_STATE.finished)

  /** Several people work on one order. */
  const versions = trackVersions<CarWorkOrder>({
    current: () => draft.value ?? blankWorkOrder(),
    async load() {
      const stored = await read()
      return isOpen(stored) ? stored : undefined // the backend refuses to change a settled order
    },
    merge: mergeWorkOrders,
    show: (merged) => draft.value && Object.assign(draft.value, merged),
    savedFields,
  })

  /** If somebody else has settled the order, or undone that, it is shown in its new state. */
  async function showState() {
    announce()
    const stored = await read().catch(logFailure)
    if (!draft.value || !stored || (isOpen(stored) && isEditable.value)) return
    Object.assign(draft.value, stored)
    isPaying.value = false
  }

  async function send(post: Promise<unknown>) {
    try {
      await post
    } catch (failure) {
      void showState()
      throw failure
    }
  }

  async function store(order: CarWorkOrder, showToast = true) {
    versions.suspect()
    await send(modifyWorkOrder({ StoreID, PaperNO, ...savedFields(order) }, showToast))
    versions.confirm()
  }

  const editor = useEditor<CarWorkOrder>({
    isNew,
    blank: blankWorkOrder,
    async load() {
      const order = await read()
      versions.confirm(order)
      return order
    },
    check: checkOrder,
    lastCheck: async () => void (await versions.catchUp()),
    save: (order) => store(order),
    remove: () => send(deleteWorkOrder(PaperNO)),
    announce,
  })
  const { draft } = editor

  const isIn = (state: keyof typeof WORK_STATE) => mode === 'U' && isCode(draft.value?.Tag, WORK_STATE[state])
  const isEditable = computed(() => isNew || isIn('inProgress') || isIn('finished'))
  const editableOrder = computed(() => (isEditable.value ? draft.value : undefined))

  const pay = ref<OrderPay>({ amount: 0, xianjin: 0, qrcode: 0 })
  const isPaying = ref(false)

  for (const kind of LINE_KINDS) {
    watch(
      () => draft.value && JSON.stringify(Object.values(draft.value[kind]).map((line) => [line.id, lineAmount(line)])),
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
  const checkChanges = (order: CarWorkOrder) => !isEditable.value || versions.isStored() || checkOrder(order)

  /**
   * Finishing and settling act on the stored order, so what is on the screen has to be stored first. What colleagues have
   * stored meanwhile has to be seen first.
   */
  async function saveChanges(order: CarWorkOrder) {
    if (!isEditable.value) return
    if (!(await seesAll(versions))) {
      isPaying.value = false
      return false
    }
    if (versions.isStored()) return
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
    post: (_order, state) => send(changeWorkState(PaperNO, state)),
    announce,
    done: () => closeWindow(),
  })

  const settling = useBooking<[order: CarWorkOrder], unknown>({
    check: () =>
      isPaidInFull(pay.value) ||
      refuse(text('construction.modify.amountOnlyEqual', { amount: String(pay.value.amount) }), 5000),
    ask: () => (Number(pay.value.qrcode) ? text('construction.modify.qrCollectedLater') : {}),
    lastCheck: saveChanges,
    post: () => settlement({ PaperNO, StoreID, ...payFields(pay.value) }),
    reload: () => void announce(),
    refused: showState,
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
    isPaying,
    openPayment: (order: CarWorkOrder) => void (isPaying.value = checkChanges(order)),
    save: (order: CarWorkOrder) => (isNew ? creating.submit(order) : editor.save()),
    saving: isNew ? creating.submitting : editor.saving,
    finish: (order: CarWorkOrder) => moving.submit(order, WORK_STATE.finished),
    handOver: (order: CarWorkOrder) => moving.submit(order, WORK_STATE.handedOver),
    settle: settling.submit,
    settling: settling.submitting,
  }
}
