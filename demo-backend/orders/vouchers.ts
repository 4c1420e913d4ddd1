import type { Voucher as VoucherRow } from '@/sales/vouchers/vouchers'
import { worksIn } from '../access'
import { isSame, passes } from '../filters'
import { ORDER, REFUND, type MerchantData, type Voucher } from '../model'
import { answerPath, answerQuery, Refusal, type PathRequest } from '../server'
import { findStore } from '../settings/stores'
import { employeeName } from '../staff/names'
import { storeTime } from '../storeTime'
import { PLATFORMS } from './rows'

function voucherRow(data: MerchantData, voucher: Voucher) {
  const order = data.orders.find(({ PaperNO }) => PaperNO === voucher.RelPaperNO)
  const UserName = employeeName(data, voucher.EmployeeID)
  return {
    ...voucher,
    RowID: voucher.Code,
    TypeDesc: PLATFORMS[voucher.Type],
    MemberID: order?.MemberID ?? '',
    ChargeDay: order?.ChargeDay ?? '',
    NonMember: order?.NonMember ?? 0,
    UserName,
    CreateUserName: UserName,
  }
}

answerQuery<VoucherRow>('APP_VerifyCertStd', 'staff', ({ StoreID, Type }, data, { employee }) =>
  data.vouchers
    .filter((voucher) => passes(voucher.StoreID, StoreID) && worksIn(employee, voucher.StoreID))
    .filter((voucher) => passes(voucher.Type, Type))
    .map((voucher) => voucherRow(data, voucher))
    .reverse(),
)

/** Whether a redeemed voucher still has to pay for something. An order whose void awaits its review may stand again. */
export function isUnspent({ orders, refunds }: MerchantData, { RelPaperNO }: Voucher) {
  const order = orders.find(({ PaperNO }) => PaperNO === RelPaperNO)
  if (!order) return true
  return (
    order.Tag === ORDER.cancelled &&
    !refunds.some(({ PaperNO, Tag }) => PaperNO === RelPaperNO && Tag === REFUND.pending)
  )
}

/** The platforms stand outside: here, every number that was not used yet is a voucher for one of the services. */
const verify =
  (Type: Voucher['Type']) =>
  ({ body, data, caller }: PathRequest) => {
    const Code = String(body.Code ?? '').trim()
    if (!/^\d{8,24}$/.test(Code)) throw new Refusal('This is no voucher code.')
    const store = findStore(data, body.StoreID)
    const known = data.vouchers.find((voucher) => voucher.Code === Code)
    // It may have been scanned at the wrong line, or its order was voided.
    const isForOrder = isSame(body.ForOrder, 1) && known?.StoreID === store.StoreID
    if (known && isForOrder && isUnspent(data, known)) return { payAmount: known.PayAmount }
    if (known) throw new Refusal('This voucher has been used.')
    const service = data.services[Number(Code.slice(-4)) % data.services.length]
    const { ProjectDesc: Title = '', Price: PayAmount = 0 } = service ?? {}
    data.vouchers.push({
      Code,
      Type,
      Title,
      PayAmount,
      StoreID: store.StoreID,
      EmployeeID: caller.employee.EmployeeID,
      CreateDate: storeTime(store),
      RelPaperNO: '',
    })
    return { payAmount: PayAmount }
  }

answerPath('POST', '/douyin/verify', 'staff', verify(1))
answerPath('POST', '/meituan/verify', 'staff', verify(2))
