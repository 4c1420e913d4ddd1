/*
 * Lists the online purchases and coupons that staff have verified, and the goods of a single
 * coupon. Both lists go through `verifiedFor`, which picks the claims that the user may see, adds
 * names and sorts them; the handlers then adapt the rows to what each list expects.
 */
import type { CouponGoods, VerifiedCoupon, VerifiedOrder } from '@/workspace/orders/verifications'
import { isManager, worksIn } from '../access'
import { isSame } from '../filters'
import type { Coupon, Employee, MerchantData, OnlinePurchase } from '../model'
import { answerQuery, Refusal } from '../server'

/** What the user verified, and for a manager also what the staff of their stores did. The latest comes first. */
function verifiedFor<Claim extends Coupon | OnlinePurchase>(data: MerchantData, user: Employee, claims: Claim[]) {
  return claims
    .flatMap((claim) => {
      // A claim whose `EmployeeID` belongs to no known employee is left out, for managers too.
      const verifier = data.employees.find(({ EmployeeID }) => EmployeeID === claim.EmployeeID)
      // Compares objects, not IDs: `user` has to be the very object that `data.employees` holds.
      if (!verifier || !(verifier === user || (isManager(user) && worksIn(user, verifier.StoreID)))) return []
      const MemberName = data.members.find(({ MemberID }) => MemberID === claim.MemberID)?.UserName ?? ''
      // The row is a copy, so the names never get into the stored claim.
      return [{ ...claim, MemberName, EmployeeName: verifier.UserName }]
    })
    .sort((a, b) => b.VerificationDate.localeCompare(a.VerificationDate))
}

answerQuery<VerifiedOrder>('App_V2OrderVerificationStd', 'staff', (_parameters, data, { employee }) =>
  verifiedFor(data, employee, data.onlinePurchases).map((row) => ({ ...row, UserName: row.MemberName })),
)

// The goods are taken out of the rows; they are answered separately, by the coupon's `PaperNO`.
answerQuery<VerifiedCoupon>('App_V2CouponStd', 'staff', (_parameters, data, { employee }) =>
  verifiedFor(data, employee, data.coupons).map(({ goods: _, ...row }) => ({ ...row, CouponPaperNO: row.PaperNO })),
)

answerQuery<CouponGoods>('App_V2CouponGoodsStd', 'staff', ({ PaperNO }, { coupons }) => {
  const coupon = coupons.find((coupon) => isSame(coupon.PaperNO, PaperNO))
  if (!coupon) throw new Refusal('This coupon is not known.')
  return coupon.goods
})
