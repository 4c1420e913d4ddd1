import type { BarWindowOptions } from '@/shell/types'
import { confirm, hasCamera } from '../ui/dialogs'
import { $frame } from '../backend/frame'
import { translate } from '../language/language'
import { recognizePlateFromPhoto } from '../scanning/plateRecognition'
import { $toast } from '../ui/toast'
import { scanCode } from '../scanning/vouchers'
import { barIcon, barText, openTabLayout, openWin } from '../ui/windows'

/** What a page's window has besides the entry's title. */
const LAYOUTS: Record<string, (() => Partial<BarWindowOptions>) | undefined> = {
  order_catering_kuaican_index: () => ({
    title: translate('toolbar.productOrder'),
    navigationBar: { rightButtons: [barIcon('toolbar-scan-80')] },
  }),
  order_quickTimesAdd_index: () => ({ title: translate('toolbar.quickTimes'), slidBackEnabled: false }),
  order_outsider_add_index: () => ({
    title: translate('toolbar.outsiderConsume'),
    slidBackEnabled: false,
    navigationBar: { rightButtons: [barText(translate('toolbar.selectMember'))] },
  }),
  order_douyin_meituan_index: () => ({
    title: translate('toolbar.voucherVerification'),
    navigationBar: { rightButtons: [barIcon('toolbar-scan-80'), barIcon('toolbar-setting-80')] },
  }),
  worker_role1_reserve_v2_index: () => ({ hideNavigationBar: true, pageParam: { reserve_display_day: 1 } }),
  worker_summary_log_index: () => ({ navigationBar: { rightButtons: [barIcon('toolbar-plus-80')] } }),
  mine_top_index: () => ({
    title: translate('toolbar.ranking'),
    navigationBar: { rightButtons: [{ ...barText(translate('toolbar.thisMonth')), ...barIcon('tollbar-date-50') }] },
  }),
  worker_opportunity_index: () => ({
    title: translate('toolbar.customerFollowUp'),
    navigationBar: { rightButtons: [barIcon('toolbar-more2'), barIcon('toolbar-filter')] },
  }),
}

/** Pages that draw their own header, with their parameters. */
const PLAIN_WINDOWS: Record<string, object | undefined> = {
  order_member_consume_select_index: {},
  qmei_construction_history: { action: 'toolbar' },
  qmei_construction_modify: { UpdateFlag: 'I' },
  qmei_car_list: {},
  member_target_index: {},
  member_remind_work_index: {},
  member_remindday_index: {},
  member_remind1_index: {},
  member_mine_index: {},
  member_seas_index: {},
}

const ACTIONS: Record<string, (() => Promise<void>) | undefined> = {
  platenum_member: findMemberByPlate,
  platenum_consume: consumeByPlate,
  FNScanner_verification_code: verifyOrderCode,
}

/** Opens the page of that name, or carries out the action. */
export async function openToolbarEntry(url: string, title: string) {
  if (ACTIONS[url]) await ACTIONS[url]()
  else if (PLAIN_WINDOWS[url]) openWin({ name: url, title, pageParam: PLAIN_WINDOWS[url] })
  else openTabLayout({ name: url, title, ...LAYOUTS[url]?.() })
}

interface CarOwner {
  MemberID: string
  UserName: string
  CardsUsableTotal: number | string
  /** Sale order number and card id, joined by "_". */
  LastTimesID?: string
  /** Card id and index, joined by "_". */
  LastDebitCardID?: string
}

/** Reads a plate from a photo and finds the member whose car carries it. */
async function findOwner() {
  const plate = await recognizePlateFromPhoto()
  const { StdQuery: owners } = await $frame.getStdQueryData<CarOwner>('APP_CarInfo', { PlateNum: plate, Type: 1 })
  if (!owners[0]) $toast.text(translate('toolbar.plateNotRegistered', { plate }))
  return owners[0]
}

async function findMemberByPlate() {
  const owner = await findOwner()
  if (!owner) return
  const { MemberID, UserName } = owner
  openTabLayout({ name: 'member_detail_index', title: UserName, pageParam: { MemberID, UserName, showTools: true } })
}

/** With one usable card its sale starts at once, with several the user chooses. */
async function consumeByPlate() {
  const owner = await findOwner()
  if (!owner) return
  const { MemberID, UserName, CardsUsableTotal, LastTimesID, LastDebitCardID } = owner
  if (Number(CardsUsableTotal) !== 1) {
    const title = translate('toolbar.selectCard', { name: UserName })
    openTabLayout({ name: 'order_card_consume_select_index', title, pageParam: { MemberID, UserName } })
  } else if (LastTimesID) {
    const [PaperNO, CardID] = LastTimesID.split('_')
    const title = translate('toolbar.timesConsume')
    openTabLayout({
      name: 'order_times_consume_index',
      title,
      pageParam: { PaperNO, CardID, MemberID, UserName },
    })
  } else if (LastDebitCardID) {
    const [CardID, CardIdx] = LastDebitCardID.split('_')
    const title = translate('toolbar.debitConsume')
    openTabLayout({
      name: 'order_debitcard_consume_index',
      title,
      pageParam: { CardID, CardIdx, MemberID, UserName },
    })
  }
}

async function verifyOrderCode() {
  await hasCamera(translate('toolbar.cameraPermission'))
  const code = await scanCode()
  await confirm({
    msg: translate('toolbar.verifyConfirm', { code }),
    buttons: [translate('common.yes'), translate('common.no')],
    confirmIndex: 1,
  })
  await $frame.postBusiness('APP_V2OrderVerification', { VerificationCode: code })
  openTabLayout({ name: 'mine_order_verification_index', title: translate('toolbar.verificationOrder') })
}
