import type { OrderPay } from '@/sales/payment/orderPay'
import { requireStore } from '../access'
import { isPaidByPhone } from '../ledger/arrears'
import { receivePayment } from '../ledger/sales'
import { settleShare } from '../ledger/refunds'
import { total } from '../ledger/draft'
import { undoBy } from '../ledger/undo'
import { ORDER, type MerchantData, type Order, type Repayment } from '../model'
import { findOrder } from '../orders/counter'
import { findRefund } from '../orders/refunds'
import { printCounterDishes } from '../printing/cloudPrint'
import { requireSeen } from '../orders/rows'
import { answerObject, answerOpenPath, answerPath, Envelope, Refusal, type PathRequest } from '../server'
import type { World } from '../world'

// The acquirer stands outside: it takes a customer's code, or shows one, and knows a little later whether money came.

const ANSWERS = ['paid', 'waiting', 'refused', 'nothing'] as const
type Answer = (typeof ANSWERS)[number]

const acquirers = new WeakMap<World, { answer: Answer }>()

export function acquirerOf(world: World) {
  const acquirer = acquirers.get(world) ?? { answer: 'paid' }
  acquirers.set(world, acquirer)
  return acquirer
}

/** Tells the acquirer how to answer from now on: `{ "answer": "waiting" }`. */
answerOpenPath('POST', '/demo/acquirer', ({ body, world }) => {
  if (!ANSWERS.includes(body.answer)) throw new Refusal(`The acquirer can answer: ${ANSWERS.join(', ')}.`)
  acquirerOf(world).answer = body.answer
})

/** An order, or money that is to come in later for one; both are paid by their number. */
function findPaper(data: MerchantData, PaperNO: unknown): Order | Repayment {
  return data.repayments.find(({ PayPaperNO }) => PayPaperNO === String(PaperNO)) ?? findOrder(data, PaperNO)
}

answerObject<OrderPay>('App_V2OrderPay', 'staff', ({ PaperNO }, data, caller) => {
  const paper = findPaper(data, PaperNO)
  const { payments, Tag } = paper
  // What is unpaid may be collected by everybody in the store that gets the money.
  if (Tag === ORDER.unpaid) requireStore(caller, paper)
  else requireSeen(caller, findOrder(data, paper.PaperNO))
  const { QRCode = 0, XianJin = 0 } = payments
  return { PaperNO, RelPaperNO: PaperNO, Amount: total(payments), QRCode, XianJin, HasMiniApp: 0 }
})

/** Asks a customer for the money. An acquirer out of reach leaves the request without an answer. */
async function ask({ parameters, data, world }: PathRequest, wallet: string) {
  const paper = findPaper(data, parameters.PaperNO)
  if (paper.Tag !== ORDER.unpaid) throw new Refusal('Nothing is to be paid here.')
  const { answer } = acquirerOf(world)
  if (answer === 'nothing') await new Promise(() => {})
  if (answer === 'refused') throw new Refusal('The acquirer refused the payment.')
  paper.AskedWallet = wallet
}

/** Codes of 18 digits that begin with 10 to 15 are from one wallet, the others from another. */
const walletOf = (code: string) => (/^1[0-5]\d{16}$/.test(code) ? 'WECHAT' : 'ALIPAY')

answerPath('POST', '/suixingpay/reverseScan', 'staff', async (request) => {
  const code = String(request.parameters.AuthCode ?? '').trim()
  if (!/^\d{16,24}$/.test(code)) throw new Refusal('This is no payment code.')
  await ask(request, walletOf(code))
})

/** Shows a code to scan. Nobody is asked for what is paid already: the page finds out. */
async function showAddress(request: PathRequest) {
  const { PaperNO } = request.parameters
  if (findPaper(request.data, PaperNO).Tag !== ORDER.paid) await ask(request, 'WECHAT')
  return `https://pay.example/${encodeURIComponent(PaperNO)}`
}

answerPath('POST', '/suixingpay/getOrderPayQRCode', 'staff', async (request) => ({ url: await showAddress(request) }))
answerPath('POST', '/suixingpay/getOrderPay', 'staff', showAddress)
answerPath('POST', '/suixingpay/getPayUrl', 'staff', () => 'https://pay.example')

/**
 * Books the money for a paper if the acquirer now says that it has come. The kitchen then cooks the dishes of a counter
 * order, unless it is about to be voided.
 */
export function collect(world: World, data: MerchantData, paper: Order | Repayment, { isVoided = false } = {}) {
  const { AskedWallet } = paper
  if (paper.Tag !== ORDER.unpaid || !AskedWallet || acquirerOf(world).answer !== 'paid') return
  if ('lines' in paper) {
    receivePayment(data, paper, AskedWallet)
    if (!isVoided) printCounterDishes(data, paper)
  } else paper.Tag = ORDER.paid
  delete paper.AskedWallet
}

/** Call this before giving up on an order's waiting repayments: the customer may have paid after the page was left. */
export function collectRepayments(world: World, data: MerchantData, { PaperNO }: Order) {
  for (const repayment of data.repayments) if (repayment.PaperNO === PaperNO) collect(world, data, repayment)
}

function isPaid({ parameters, data, world }: PathRequest) {
  const paper = findPaper(data, parameters.PaperNO)
  collect(world, data, paper)
  const paySuccess = 'lines' in paper ? paper.Tag === ORDER.paid : isPaidByPhone(paper)
  return new Envelope({ paySuccess, isCancelled: paper.Tag === ORDER.cancelled, data: null })
}

answerPath('POST', '/suixingpay/queryTag', 'staff', isPaid)
answerPath('POST', '/suixingpay/queryArrearTag', 'staff', isPaid)

/** Pays the part of a refund back that had come through the acquirer. */
function refund({ data, world, caller }: PathRequest, matches: (refund: MerchantData['refunds'][number]) => boolean) {
  const refund = findRefund(data, caller, matches)
  const { answer } = acquirerOf(world)
  if (answer === 'refused') throw new Refusal('The acquirer refused the refund.')
  settleShare(data, refund, 'QRCodeRefundTag', undoBy(caller))
}

answerPath('POST', '/suixingpay/orderRefund', 'ReturnOrder', (request) =>
  refund(request, ({ PaperNO, Type }) => Type === 0 && PaperNO === request.parameters.PaperNO),
)
answerPath('POST', '/suixingpay/orderRefund_amount', 'ReturnOrder', (request) =>
  refund(request, ({ ReturnPaperNO }) => ReturnPaperNO === request.parameters.ReturnPaperNO),
)
