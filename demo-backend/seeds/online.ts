/*
 * Fills the merchant with things obtained online: sixteen purchases and sixteen coupons for every
 * merchant, and vouchers derived from existing orders for those in China. Members, goods and staff
 * have to be there first, and the orders too if vouchers are wanted.
 */
import { newPaperNO } from '../numbers'
import { addMinutes } from '../storeTime'
import type { Scene } from './timeline'

/** Bought or claimed on the phone: some are verified in the store, for the others a code is there to be scanned. */
export function seedOnline({ data, random, now, text }: Scene) {
  // The third person of the staff list verifies everything, so a merchant needs at least three.
  const [cashier] = data.employees.slice(2)
  for (let index = 0; index < 16; index++) {
    const CreateDate = addMinutes(now, -3000 * (index + 1) + random.int(0, 900))
    // The four newest stay unverified, with an empty employee and date.
    const isVerified = index > 3
    // Called separately for the purchase and the coupon, so each draws its own number, code and
    // member.
    const claim = () => ({
      PaperNO: newPaperNO(data, CreateDate),
      VerificationCode: `8${String(data.lastNumber).padStart(11, '0')}`,
      MemberID: random.pick(data.members).MemberID,
      CreateDate,
      EmployeeID: isVerified ? cashier!.EmployeeID : '',
      VerificationDate: isVerified ? addMinutes(CreateDate, 1400) : '',
    })
    data.onlinePurchases.push({ ...claim(), RelContentName: random.pick(data.goods).GoodsDesc })
    const goods = random.some(data.goods, 3).map(({ GoodsDesc }) => ({ GoodsDesc, GoodsType: 1 as const }))
    data.coupons.push({
      ...claim(),
      Title: text('新客立减券', 'Welcome voucher'),
      ConditionDesc: text('满100可用', 'From 100'),
      DiscountDesc: text('减20', '20 off'),
      GoodsType: index % 2 ? 4 : 3,
      goods: index % 2 ? goods : [],
    })
  }
  if (data.merchant.RegisterCountry !== 'CN') return
  for (const order of data.orders.filter(({ Tag, lines }) => !Tag && lines[0]!.Type <= 3).slice(-14)) {
    data.vouchers.push({
      Code: `1${order.PaperNO}`,
      Type: random.pick([1, 2]),
      Title: order.lines[0]!.RelContentName,
      PayAmount: order.lines[0]!.SalePrice,
      StoreID: order.StoreID,
      EmployeeID: order.EmployeeID,
      CreateDate: order.CreateDate,
      RelPaperNO: random.chance(0.8) ? order.PaperNO : '',
    })
  }
}
