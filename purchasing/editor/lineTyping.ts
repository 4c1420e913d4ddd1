import { readAmount } from '@/core/values/money'
import { typeBatchDate, type ShelfLife } from '@/stock/batches/batchRules'
import { typeDigits } from '@/stock/documents/paperLines'
import { priceText, type LineEntry, type LineField } from './purchaseLines'

const LONGEST_BATCH_NO = 50

/** The longest price that each keyboard takes. */
const PRICES = {
  card: /^\d{1,8}(\.\d{0,4})?$/,
  panel: /^(?=.{1,8}$)\d+(\.\d{0,2})?$/,
}

type Keyboard = keyof typeof PRICES

function typePrice(text: string, key: string, keyboard: Keyboard) {
  if (key === 'backspace') return text.slice(0, -1) || '0'
  const typed = text === '0' && key !== '.' ? key : text + key
  return PRICES[keyboard].test(typed) ? typed : text
}

function typeBatchNO(text: string, key: string) {
  if (key === 'backspace') return text.slice(0, -1)
  return /^\d$/.test(key) && text.length < LONGEST_BATCH_NO ? text + key : text
}

/** Returns what a key of the number keyboard changes in a line. A completed date may fill in the other one. */
export function typeKey(
  line: LineEntry & ShelfLife,
  field: LineField,
  key: string,
  keyboard: Keyboard,
): Partial<LineEntry> {
  if (field === 'Price') return { Price: typePrice(priceText(line), key, keyboard) }
  if (field === 'BatchNO') return { BatchNO: typeBatchNO(line.BatchNO, key) }
  if (field === 'ProduceDate' || field === 'ExpireDate') return typeBatchDate(line, field, key, line)
  return { [field]: readAmount(typeDigits(String(line[field]), key)).toNumber() }
}
