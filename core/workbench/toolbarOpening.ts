import type { BarWindowOptions } from '@/shell/types'
import { confirm, hasCamera } from '../ui/dialogs'
import { $frame } from '../backend/frame'
import { translate } from '../language/language'
import { cardUseOf, type UsableCardKeys } from '../navigation/cardUse'
import { recognizePlateFromPhoto } from '../scanning/plateRecognition'
import { $toast } from '../ui/toast'
import { redeemOrderCode, scanCode } from '../scanning/vouchers'
import { barIcon, barText, openTabLayout, openWin, type Opening } from '../ui/windows'
import { uncheckedPageName, type PageName, type Pages } from '../shell/pages'

/** What a page's window has besides the entry's title. */
const LAYOUTS: { [Name in PageName]?: () => Partial<Omit<Opening<Name, BarWindowOptions>, 'name'>> } = {
  order_catering_kuaican_index: () => ({
    title: translate('toolbar.productOrder'),
    navigationBar: { rightButtons: [barIcon('toolbar-scan-80', translate('common.scan'))] },
  }),
  order_quickTimesAdd_index: () => ({ title: translate('toolbar.quickTimes'), slidBackEnabled: false }),
  order_outsider_add_index: () => ({
    title: translate('toolbar.outsiderConsume'),
    slidBackEnabled: false,
    navigationBar: { rightButtons: [barText(translate('toolbar.selectMember'))] },
  }),
  order_douyin_meituan_index: () => ({
    title: translate('toolbar.voucherVerification'),
    navigationBar: {
      rightButtons: [
        barIcon('toolbar-scan-80', translate('common.scan')),
        barIcon('toolbar-setting-80', translate('common.settings')),
      ],
    },
  }),
  worker_role1_reserve_v2_index: () => ({ hideNavigationBar: true, pageParam: { reserve_display_day: 1 } }),
  worker_summary_log_index: () => ({
    navigationBar: { rightButtons: [barIcon('toolbar-plus-80', translate('common.add'))] },
  }),
  mine_top_index: () => ({
    title: translate('toolbar.ranking'),
    navigationBar: {
      rightButtons: [
        {
          ...barText(translate('toolbar.thisMonth')),
          ...barIcon('tollbar-date-50', translate('globalCore010.calendar.selectDate')),
        },
      ],
    },
  }),
  worker_opportunity_index: () => ({
    title: translate('toolbar.customerFollowUp'),
    navigationBar: {
      rightButtons: [
        barIcon('toolbar-filter', translate('common.filter')),
        barIcon('toolbar-more2', translate('common.more')),
      ],
    },
  }),
}

/** Pages that draw their own header, with their parameters. */
const PLAIN_WINDOWS: Partial<Pages> = {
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

const ACTIONS = {
  platenum_member: findMemberByPlate,
  platenum_consume: consumeByPlate,
  FNScanner_verification_code: verifyOrderCode,
}

export type ToolbarAction = keyof typeof ACTIONS

const isAction = (url: string): url is ToolbarAction => url in ACTIONS

/** Opens the page of that name, or carries out the action. */
export async function openToolbarEntry(url: string, title: string) {
  if (isAction(url)) return ACTIONS[url]()
  const name = uncheckedPageName(url)
  if (PLAIN_WINDOWS[name]) openWin({ name, title, pageParam: PLAIN_WINDOWS[name] })
  else openTabLayout({ name, title, ...LAYOUTS[name]?.() })
}

interface CarOwner extends UsableCardKeys {
  MemberID: string
  UserName: string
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
  const title = UserName || translate('report.memberDetail')
  openTabLayout({ name: 'member_detail_index', title, pageParam: { MemberID, UserName, showTools: true } })
}

/** With one usable card its sale starts at once, with several the user chooses. */
async function consumeByPlate() {
  const owner = await findOwner()
  const use = owner && cardUseOf(owner)
  if (!use) return
  const { MemberID, UserName } = owner
  const titles = {
    order_card_consume_select_index: translate('toolbar.selectCard', {
      name: UserName || translate('cutsom.member.unnamed'),
    }),
    order_times_consume_index: translate('toolbar.timesConsume'),
    order_debitcard_consume_index: translate('toolbar.debitConsume'),
  }
  openTabLayout({ name: use.page, title: titles[use.page], pageParam: { ...use.card, MemberID, UserName } })
}

async function verifyOrderCode() {
  await hasCamera(translate('toolbar.cameraPermission'))
  const code = await scanCode()
  await confirm({
    msg: translate('toolbar.verifyConfirm', { code }),
    buttons: [translate('common.yes'), translate('common.no')],
    confirmIndex: 1,
  })
  await redeemOrderCode(code)
  openTabLayout({ name: 'mine_order_verification_index', title: translate('toolbar.verificationOrder') })
}
