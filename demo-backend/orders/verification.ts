import { answerPost, Refusal } from '../server'
import { storeTime } from '../storeTime'

/** What a customer bought or claimed on the phone is handed over in the store, once. */
answerPost(
  'APP_V2OrderVerification',
  'staff',
  ({ VerificationCode }, { onlinePurchases, coupons }, { employee, store }) => {
    const claim = [...onlinePurchases, ...coupons].find((claim) => claim.VerificationCode === VerificationCode)
    if (!claim) throw new Refusal('This code is not known.')
    if (claim.VerificationDate) throw new Refusal('This code has been used.')
    Object.assign(claim, { EmployeeID: employee.EmployeeID, VerificationDate: storeTime(store) })
  },
)
