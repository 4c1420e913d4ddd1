/*
 * Pins down which review actions a refund request offers and which shares of money it lists, using
 * plain objects without a backend. A small builder fills in a pending request for a whole order,
 * and each case overrides only the fields that matter to it. Expected lists are compared in order,
 * so they also fix the order of the buttons and shares.
 */
import { expect, it } from 'vitest'
import { refundPayItems, reviewActions, type ReturnRequest } from './returnReviewRules'

const request = (more: Partial<ReturnRequest>): ReturnRequest => ({
  ReturnPaperNO: 'R1',
  PaperNO: 'S1',
  Tag: 0,
  Type: 0,
  ...more,
})

// In the second case the paid QR share rules out both "qr" and "reject", while 50 in cash still
// waits for "manual".
it.each([
  { what: 'nothing done', given: { XianJin: 50, QRCode: 30 }, actions: ['qr', 'manual', 'reject'] },
  { what: 'QR share done', given: { XianJin: 50, QRCode: 30, QRCodeRefundTag: 2 }, actions: ['manual'] },
  {
    what: 'QR share done, as text',
    given: { QRCode: '30', DebitCard: '5', RefundJSON: '{"Tag":4}' },
    actions: ['debit'],
  },
  {
    what: 'cash approved, and the acquirer may refuse',
    given: { XianJin: 50, QRCode: 30, ManualRefundTag: 2 },
    actions: ['qr', 'cash'],
  },
  { what: 'QR share under way', given: { QRCode: 30, QRCodeRefundTag: 1 }, actions: ['reject'] },
  { what: 'cash approved', given: { CashAmount: 5, DebitCard: 5, ManualRefundTag: 2 }, actions: ['debit'] },
  { what: 'a mark for a share without money', given: { XianJin: 5, DebitCardTag: 2 }, actions: ['manual', 'reject'] },
  { what: 'goods without money', given: { Type: 100, RefundAmount: 0 }, actions: ['manual', 'reject'] },
  { what: 'a whole order without money', given: { RefundAmount: 0 }, actions: ['reject'] },
  { what: 'approved', given: { Tag: 2, XianJin: 50 }, actions: [] },
])('offers $actions: $what', ({ given, actions }) => {
  expect(reviewActions(request(given))).toEqual(actions)
})

it('names each share, and takes the pay lines only where no share is told', () => {
  const names = new Map([['Pay1', 'Voucher']])
  const items = (more: Partial<ReturnRequest>) =>
    refundPayItems(request(more), names, (key) => key).map(({ label, amount, isDone }) => [label, amount, isDone])
  const PayMethodJSON = JSON.stringify([
    { PayCode: 'Pay3', PayDesc: 'Bank', Amount: 20 },
    { PayCode: 'Pay4', Amount: 0 },
  ])

  // The two cash fields add up to one share, rounded to 0.3 because plain addition gives
  // 0.30000000000000004. Pay2 has no name in the map, so it falls back to its position.
  const shares = { XianJin: 0.1, CashAmount: 0.2, DebitCard: 4, DebitCardTag: 2, Pay1: 1, Pay2: 2 }
  expect(items({ ...shares, PayMethodJSON })).toEqual([
    ['cash', 0.3, false],
    ['debitCard', 4, true],
    ['Voucher', 1, false],
    ['paymentMethod2', 2, false],
  ])
  expect(items({ PayMethodJSON })).toEqual([['Bank', 20, false]])
  // Broken JSON counts as no pay lines instead of throwing.
  expect(items({ PayMethodJSON: '{"broken' })).toEqual([])
})
