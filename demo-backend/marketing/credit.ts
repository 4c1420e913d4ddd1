/*
 * Sells message packages and tells how many messages are left. A purchase is stored as unpaid and
 * adds nothing to the balance; the credit follows when its status or the balance is asked for and
 * the acquirer reports payment. Both ways go through `collectTopUp`, whose `isPaid` mark keeps a
 * top-up from being credited twice.
 */
import type { PayLink, PayStatus, SmsLog } from '@/settings/sms/credit'
import { mobileFor } from '../access'
import type { MerchantData } from '../model'
import { newPaperNO } from '../numbers'
import { acquirerOf } from '../payments/acquirer'
import { answerObject, answerPath, Refusal } from '../server'
import { storeTime } from '../storeTime'
import type { World } from '../world'

/** Messages in a package, by its `Type`. */
const PACKAGES = new Map([
  [2, 1000],
  [3, 2500],
])

/** Credits a top-up once the acquirer says that it is paid. */
function collectTopUp(world: World, data: MerchantData, topUp: MerchantData['smsTopUps'][number]) {
  if (topUp.isPaid || acquirerOf(world).answer !== 'paid') return
  topUp.isPaid = true
  data.smsBalance += topUp.Count
}

/** The messages left. The latest top-up may have been paid after its page was left. */
export function smsBalanceOf(world: World, data: MerchantData) {
  // The slice is empty when there are no top-ups, so the loop then does nothing. An earlier top-up
  // that is still unpaid is collected only by asking for its own status.
  for (const latest of data.smsTopUps.slice(-1)) collectTopUp(world, data, latest)
  return data.smsBalance
}

answerObject<SmsLog>('APP_SMSLog', 'staff', ({ start = 0, length = 10 }, data, { employee, world }) => ({
  Balance: smsBalanceOf(world, data),
  RowsCount: data.smsLog.length,
  $1: data.smsLog
    .slice(Number(start), Number(start) + Number(length))
    .map((entry) => ({ ...entry, Mobile: mobileFor(employee, entry.Mobile) })),
}))

answerPath('POST', '/renewal_m/getPayUrl_sms', 'staff', ({ body, data, caller, world }): PayLink => {
  const Count = PACKAGES.get(Number(body.Type))
  if (!Count) throw new Refusal('There is no such package.')
  if (acquirerOf(world).answer === 'refused') throw new Refusal('The acquirer refused the payment.')
  const PaperNO = newPaperNO(data, storeTime(caller.store))
  data.smsTopUps.push({ PaperNO, Count, isPaid: false })
  return { respData: { ordNo: PaperNO, payUrl: `https://pay.example/${PaperNO}` } }
})

answerObject<PayStatus>('renewal_status', 'staff', ({ PaperNO }, data, { world }) => {
  const topUp = data.smsTopUps.find((topUp) => topUp.PaperNO === PaperNO)
  if (!topUp) throw new Refusal('There is no such order.')
  collectTopUp(world, data, topUp)
  // Here 0 stands for paid and 1 for not paid yet.
  return { Tag: topUp.isPaid ? 0 : 1 }
})
