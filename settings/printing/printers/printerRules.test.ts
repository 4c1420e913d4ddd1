/*
 * Checks the rules that keep a printer draft consistent when its brand or print type changes, when
 * a stored record is read, and when the draft is checked or turned into a form. Each case
 * overrides a few fields of a valid draft, so the result hinges on those fields alone.
 */
import { expect, it } from 'vitest'
import {
  blankPrinter,
  changeBrand,
  changePrintType,
  draftOf,
  findFault,
  formOf,
  statusOf,
  type PrinterDraft,
} from './printerRules'

/**
 * A blank printer lacks only its number, so with '77' `findFault` finds nothing until a case
 * breaks a field.
 */
const printer = (fields: Partial<PrinterDraft> = {}) => ({ ...blankPrinter('S1'), PrintDeviceSN: '77', ...fields })

// In the first case brand 3 has no label type, so the type falls back to 1, and the template goes
// with it.
it.each([
  {
    from: { PrintDeviceBrand: 6, PrintType: 3, PrintTemplateNO: 'L1' },
    brand: 3,
    to: { PrintType: 1, PrintTemplateNO: '' },
  },
  { from: { PrintDeviceBrand: 2, PrintDeviceKey: 'key' }, brand: 1, to: { PrintDeviceKey: '' } },
  { from: { PrintDeviceDesc: '大趋智能' }, brand: 5, to: { PrintDeviceDesc: '易联云' } },
  { from: { PrintDeviceDesc: '' }, brand: 6, to: { PrintDeviceDesc: '飞鹅' } },
  { from: { PrintDeviceDesc: 'Bar' }, brand: 5, to: { PrintDeviceDesc: 'Bar' } },
])('$from becomes $to with brand $brand', ({ from, brand, to }) => {
  const draft = printer(from)
  changeBrand(draft, brand)
  expect(draft).toMatchObject(to)
})

it('gives a label printer one copy and no table dishes', () => {
  const draft = printer({ PrintQty: '3', PrintTableGoods: 1 })
  changePrintType(draft, 3)
  expect(draft).toMatchObject({ PrintQty: 1, PrintTableGoods: 0 })
})

it('reads codes that come as text, an unknown brand, and fields of its own', () => {
  const stored = {
    PrintDeviceNO: 0,
    PrintDeviceBrand: '9',
    PrintType: '3',
    PrintTemplateNO: 4,
    PrintDeviceKey: 'key',
    Extra: 1,
  }
  // Number 0 is not the empty text, so the form is an update. The record's own store wins over
  // 'S2'. Brand 9 follows the first brand, which takes no key but does print labels, so template 4
  // stays.
  expect(formOf(draftOf({ ...printer(), ...stored, PlayMoney: null }, 'S2'))).toMatchObject({
    ...{ UpdateFlag: 'U', StoreID: 'S1', PrintDeviceBrand: 9, PrintType: 3, PrintTemplateNO: '4' },
    ...{ PrintDeviceKey: '', PlayMoney: undefined, Extra: 1 },
  })
})

// Several cases hold later faults too, which pins the order of the checks. An empty quantity
// counts as 0, except for a label printer, where it is 1.
it.each([
  [{ PrintDeviceDesc: '', PrintDeviceSN: '' }, 'printerNamePlaceholder'],
  [{ PrintDeviceSN: '', StoreID: '' }, 'printerNumberPlaceholder'],
  [{ StoreID: '', PrintDeviceBrand: 2 }, 'storePlaceholder'],
  [{ PrintDeviceBrand: 2, PrintQty: 0 }, 'printerKeyPlaceholder'],
  [{ PrintQty: '0' }, 'printQtyMin'],
  [{ PrintType: 2, PrintQty: '' }, 'printQtyMin'],
  [{ PrintType: 3, PrintQty: '' }, 'labelTemplatePlaceholder'],
  [{ PrintType: 3, PrintQty: '', PrintTemplateNO: 'L1' }, undefined],
])('finds in %o: %s', (fields, fault) => {
  expect(findFault(printer(fields))).toBe(fault)
})

it('counts every unknown status as offline', () => {
  expect([1, '2', 0, 3, null].map(statusOf)).toEqual(['online', 'paperError', 'offline', 'offline', 'offline'])
})
