/*
 * Checks how an order's payments turn into display lines, written here as "label amount". The pay
 * lines stored with the order come first, and its columns step in when there are none to read.
 * Further tests cover naming a QR payment after the wallet in the acquirer's reply, in each form
 * in which that reply may be stored.
 */
import { expect, it } from 'vitest'
import { buildPayMethods, normalizePayMethods } from './payCodes'

/**
 * Returns the last part of the key plus the index, so `globalUtils001.pay.custom` with index 3
 * gives `custom3`.
 */
const translate = (key: string, { index = '' }: Record<string, unknown> = {}) => `${key.split('.').at(-1)}${index}`
const shown = (lines: Array<{ PayDesc: string; Amount: number }>) =>
  lines.map(({ PayDesc, Amount }) => `${PayDesc} ${Amount}`)

/**
 * Covers the three spellings of the field names. Cash takes the translated label over its own
 * text, a line without a description shows its code, and the line of 0 disappears.
 */
const ownLines = [
  { PayCode: 'XianJin', PayDesc: 'Notes and coins', Amount: '10.50' },
  { payCode: 'Pay2', payDesc: 'Voucher', amount: -3 },
  { pay_code: 'Pay3', Amount: 5 },
  { PayCode: 'QRCode', PayDesc: 'QR', Amount: '0.00' },
]

it('shows the pay lines of an order, whatever its columns hold', () => {
  const expected = ['cash 10.5', 'Voucher -3', 'Pay3 5']
  expect(shown(buildPayMethods({ PayMethodJSON: ownLines, DebitCard: 7 }, translate))).toEqual(expected)
  expect(shown(buildPayMethods({ PayMethodJSON: JSON.stringify(ownLines) }, translate))).toEqual(expected)
})

// Text that can't be parsed, an empty list and a single object all count as no pay lines.
it.each([undefined, '', '{broken', '[]', '{"PayCode":"Pay1"}'])('reads the columns when the lines are %s', (lines) => {
  // `LeShua` is found under its `n` prefix, a `QRCodePayAmount` of 0 gives way to `QRCode`, and
  // the empty `Pay4Desc` gives way to `PayDesc4`.
  const order = {
    PayMethodJSON: lines,
    DebitCard: 7,
    nLeShua: '2',
    XianJin: 0,
    QRCodePayAmount: 0,
    QRCode: 35,
    Pay3: 4,
    Pay4: 1,
    Pay4Desc: '',
    PayDesc4: 'Cheque',
  }
  expect(shown(buildPayMethods(order, translate))).toEqual([
    'leshua 2',
    'qrcode 35',
    'debit 7',
    'custom3 4',
    'Cheque 1',
  ])
  // The payment's 30 replaces the order's 0 and then goes before the 35 in `QRCode`.
  expect(shown(buildPayMethods(order, translate, { QRCodePayAmount: 30, DebitCard: 0 }))).toContain('qrcode 30')
})

it('shows nothing without an order', () => {
  expect(buildPayMethods(undefined, translate)).toEqual([])
})

/**
 * Both wallet fields are set and differ, to show which one wins: `pay_mode` in a successful trade,
 * but `account_type` when the payment itself is read.
 */
const paid = { trade_status: 'S', pay_mode: 'ALIPAY', account_type: 'WECHAT' }
const failed = { trade_status: 'F', pay_mode: 'SUNING' }
const reply = { code: 'BBS00000', resp_data: { order_trade_info_list: [failed, paid] } }

// `QR` is the line's own description, which stays when no known wallet is found.
it.each([
  ['the successful trade', reply, 'alipayScan'],
  ['a reply stored as text', JSON.stringify(reply), 'alipayScan'],
  ['a reply stored in a list', [reply], 'alipayScan'],
  ['a reply inside a record', { sResponseData: JSON.stringify(reply) }, 'alipayScan'],
  [
    'a payment without a successful trade',
    { code: 'BBS00000', resp_data: { order_trade_info_list: [failed], account_type: 'WECHAT', pay_mode: 'ALIPAY' } },
    'wechatScan',
  ],
  ['a refused payment', { code: 'BBS00001', resp_data: { account_type: 'WECHAT' } }, 'QR'],
  ['an unknown wallet', { code: 'BBS00000', resp_data: { pay_mode: 'SHELLS' } }, 'QR'],
  ['unreadable text', '{broken', 'QR'],
  ['nothing', null, 'QR'],
])('names a QR payment after %s', (_, successRecord, label) => {
  const lines = [{ PayCode: 'QRCode', PayDesc: 'QR', Amount: 1 }]
  expect(shown(normalizePayMethods(lines, successRecord, translate))).toEqual([`${label} 1`])
})

it('skips a null among the trades of the acquirer', () => {
  // The reply has no `code`. A successful trade is enough to name the wallet; the code counts only
  // when there is none.
  const paidBy = (...trades: unknown[]) =>
    buildPayMethods({ QRCode: 5, PaySuccessJSON: { resp_data: { order_trade_info_list: trades } } }, translate)
  const trade = { trade_status: 'S', pay_mode: 'WECHAT' }
  expect(paidBy(null, trade)).toEqual(paidBy(trade))
})
