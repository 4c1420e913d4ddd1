/*
 * Follows a refund from the backend's detail to the posted request. One normalized detail feeds
 * the lines that can be returned and the rows of the pay methods, and the first of each become the
 * templates that later cases change one field at a time. The cases sit on the limits themselves,
 * such as 70 against 70.01, so a change in rounding or in the order of the checks shows up here.
 */
import { expect, it } from 'vitest'
import {
  buildRefundPayload,
  buildRefundPayRows,
  buildReturnableGoods,
  isWithinAmount,
  normalizeRefundDetail,
  returnedTipAmount,
  sumSelectedLineTips,
  validatePayRefund,
  validateRefundRequest,
  validateReturnLine,
} from './orderRefundRules'

/**
 * The lines mix both sets of field names, and numbers with text, as the rules accept either. The
 * third has a type that can't be returned, and QRCode was paid with 0, so neither may appear in
 * what is offered.
 */
const detail = normalizeRefundDetail({
  SalePrice: 100,
  $1: [
    {
      Idx: 1,
      GoodsID: 'g1',
      GoodsName: 'Soap',
      OrderType: 0,
      Qty: 3,
      SalePrice: '30',
      ReturnedQty: 1,
      ReturnedAmount: 10,
    },
    { OrderIdx: 2, RelContentID: 's1', Type: '11', Number: 1, SalePrice: 9, CanReturnQty: 1, CanReturnAmount: -5 },
    { Idx: 3, GoodsID: 'g3', Type: 1, Qty: 1, SalePrice: 5 },
  ],
  $2: [{ Pay2: '5.10', XianJin: 100, QRCode: 0 }],
  $3: [{ Pay2Desc: 'Voucher' }],
  $4: [{ XianJin: 30, Pay2: 1.7, Amount: 31.7 }],
})

it('offers what is left of the lines that can be returned', () => {
  // The first line has 3 - 1 = 2 pieces and 30 - 10 = 20 of money left. The second brings its own
  // limits, of which the -5 is raised to 0.
  expect(buildReturnableGoods(detail)).toMatchObject([
    { Idx: 1, RelContentID: 'g1', RelContentName: 'Soap', Type: 0, Number: 3, CanReturnQty: 2, CanReturnAmount: 20 },
    { Idx: 2, RelContentID: 's1', CanReturnQty: 1, CanReturnAmount: 0, selected: false, stockHandleType: 1 },
  ])
})

it('offers what is left of each pay method, to the cent', () => {
  expect(detail.OccupiedAmount).toBe(31.7)
  // A label passed in wins over the merchant's name, which wins over the bare code. Rows follow
  // the order of the pay codes, not that of the fields in the detail.
  const rows = buildRefundPayRows(detail, { XianJin: 'Cash' })
  expect(rows).toEqual([
    { key: 'XianJin', desc: 'Cash', paid: 100, used: 30, value: 70, refundPrice: 0 },
    { key: 'Pay2', desc: 'Voucher', paid: 5.1, used: 1.7, value: 3.4, refundPrice: 0 }, // doubles give less than 3.40
  ])
  // The limit itself is allowed, also when typed as text.
  expect(['70', 70.01, -1].map((refundPrice) => validatePayRefund({ ...rows[0]!, refundPrice }))).toEqual([
    '',
    'paymentAmountExceeds',
    'cannotBeNegative',
  ])
})

it('offers nothing without a detail', () => {
  const empty = normalizeRefundDetail({})
  expect([buildReturnableGoods(empty), buildRefundPayRows(empty), empty.OccupiedAmount]).toEqual([[], [], 0])
})

const [soap, gift] = buildReturnableGoods(detail)
/**
 * Returns 1 of 2 pieces and 10 of 20, so each case below breaks just the limit it names.
 */
const line = { ...soap!, selected: true, returnQty: 1, returnAmount: 10 }

it.each([
  [{}, ''],
  [{ selected: false, returnQty: -1 }, ''],
  [{ returnAmount: -1 }, 'cannotBeNegative'],
  [{ returnQty: '' }, 'quantityAmountRequired'],
  [{ returnQty: 2.01 }, 'goodsQtyExceeds'],
  [{ returnAmount: 20.01 }, 'goodsAmountExceeds'],
  [{ returnAmount: 0 }, 'quantityAmountRequired'],
  [{ returnAmount: 0, CanReturnAmount: 0 }, ''],
  [{ selected: undefined, returnQty: 0 }, 'quantityAmountRequired'],
])('judges a line with %o: "%s"', (changes, fault) => {
  // Unselected lines pass whatever they hold. Without the mark, an amount of 10 selects the line,
  // which then fails for having no quantity.
  expect(validateReturnLine({ ...line, ...changes })).toBe(fault)
})

const cash = (refundPrice: number | string) => ({ ...buildRefundPayRows(detail)[0]!, refundPrice })
/**
 * 68.3 is the 100 paid in cash less the 31.7 already refunded.
 */
const goods = { returnMode: 1, availableAmount: 68.3, goodsItems: [line, gift!], payItems: [cash(10)] }

it.each([
  ['goods', goods, ''],
  ['goods and their tip', { ...goods, payItems: [cash('11.5')], returnTipAmount: 1.5 }, ''],
  ['no goods', { ...goods, goodsItems: [gift!] }, 'selectReturnGoods'],
  ['too many goods', { ...goods, goodsItems: [{ ...line, returnQty: 5 }] }, 'goodsQtyExceeds'],
  ['goods without an item', { ...goods, goodsItems: [{ ...line, RelContentID: '' }] }, 'missingOrderLine'],
  ['goods without money', { ...goods, payItems: [cash('')] }, ''],
  ['more than the goods', { ...goods, payItems: [cash(10.01)] }, 'requestExceedsSelectedGoods'],
  ['no amount', { returnMode: '0', availableAmount: 50, payItems: [cash('')] }, 'refundRequired'],
  ['more than is left', { returnMode: 0, availableAmount: 50, payItems: [cash(50.01)] }, 'amountExceeds'],
  [
    'less than the tip',
    { returnMode: 0, availableAmount: 50, payItems: [cash(5)], returnTipAmount: 6 },
    'refundLessThanTip',
  ],
  ['more than was paid so', { returnMode: 0, availableAmount: 90, payItems: [cash(80)] }, 'paymentAmountExceeds'],
])('judges a request for %s', (_, request, fault) => {
  // Only the first fault is returned, so each request has to pass the checks before the one it
  // aims at: 80 is within the 90 available and fails only on the 70 left in cash.
  expect(validateRefundRequest(request)).toBe(fault)
})

it('allows a refund of the goods and tip together to the cent', () => {
  const lines = [1.1, 2.2].map((returnAmount) => ({ ...line, returnAmount })) // doubles add up to more than 3.30
  const request = { returnMode: 1, availableAmount: 9, goodsItems: lines, returnTipAmount: 0.1, payItems: [cash(3.4)] }
  // The goods round to 3.30, and the tip of 0.10 brings the limit to 3.40, exactly what is asked
  // back.
  expect(validateRefundRequest(request)).toBe('')
})

it('posts the refunds with the tip inside, and the lines as parallel lists', () => {
  const order = { PaperNO: 'A1', StoreID: 7 }
  const payItems = [cash(10), { ...cash('5.5'), key: 'QRCode' }, { ...cash(0), key: 'Pay3' }]
  // Amount leaves the tip out: 10 + 5.5 - 1.5 = 14. The method that refunds 0 gets no field.
  const amounts = { ...order, ReturnMode: 0, Amount: 14, ReturnTipAmount: 1.5, XianJin: 10, QRCode: 5.5 }
  expect(buildRefundPayload({ ...order, returnMode: '0', returnTipAmount: '1.5', payItems })).toEqual(amounts)
  // The unselected gift is dropped before the lists are made, so they stay equally long.
  expect(
    buildRefundPayload({ ...order, returnMode: 1, returnTipAmount: 1.5, payItems, goodsItems: [gift!, line] }),
  ).toEqual({
    ...amounts,
    ReturnMode: 1,
    OrderIdx: [1],
    GoodsID: ['g1'],
    ReturnQty: [1],
    ReturnAmount: [10],
    StockHandleType: [1],
  })
})

it('gives back the share of the tip that goes with the goods', () => {
  const lines = [
    { ...line, LineTipAmount: 3 }, // 1 of 2
    { ...line, LineTipAmount: 3, CanReturnQty: 0, CanReturnAmount: 30 }, // 10 of 30
    { ...line, LineTipAmount: -3 },
    { ...line, LineTipAmount: 3, selected: false },
  ]
  // 3 × 1/2 + 3 × 10/30 = 2.5. A negative tip counts as 0, and the unselected line not at all.
  expect(returnedTipAmount(lines)).toBe(2.5)
  expect(sumSelectedLineTips(lines)).toBe(6)
  // Both sides are rounded to 4 decimals first, so 2.50004 equals the limit and 2.5001 exceeds it.
  expect([2.50004, 2.5001, -1].map((tip) => isWithinAmount(tip, 2.5))).toEqual([true, false, false])
})

it.each([{ $1: null, $2: null, $3: null, $4: null }, {}])('reads a detail without result sets as empty: %j', (sets) => {
  // The RefundAmount of 5 is ignored here, because it counts only when lines, payments or refunds
  // came with the detail.
  expect(normalizeRefundDetail({ RefundAmount: 5, ...sets })).toMatchObject({
    GoodsList: [],
    PayMethodList: [],
    OccupiedAmount: 0,
  })
})
