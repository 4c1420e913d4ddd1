import { dayjs } from '@/core/values/dates'
import { readAmount, toNumber } from '@/core/values/money'
import type { Code } from '@/core/values/codes'
import { isSoldByKind, isWorkedByStation, kindOf } from '../commission/commission'
import {
  itemIDOf,
  readEmployeeKey,
  type LineCommission,
  type LineEmployee,
  type LineTip,
  type OrderConfirmValue,
  type OrderLine,
} from './orderValue'

/** A line as it is sent. */
export interface SentLine {
  /** The line's position among all lines of the order, from 1. Credits, tips and content refer to the line by it. */
  orderIdx: number
  key: string
  itemID: string
  line: OrderLine
  cash: number
  consume: number
  /** `cash` plus `consume`. */
  total: number
  own: LineCommission
  credits: SentCredit[]
}

/** Somebody credited on a line, with the share and the type that count. */
export interface SentCredit {
  orderIdx: number
  itemID: string
  line: OrderLine
  EmployeeID: string
  entry: LineEmployee
  isAssign: 0 | 1
  saleCommission: number
  saleCommissionType: Code
  workCommission: number
  workCommissionType: Code
  /** 0 unless the customer asked for this employee. */
  assignWorkCommission: number
  assignWorkCommissionType: Code
  /** 0 where work is not shared by station. */
  workStationType: Code
  tipAmount: number
}

function workOf(isByStation: boolean, own: LineCommission, key: string, entry: LineEmployee) {
  const { station } = readEmployeeKey(key)
  const isAssign = entry.isAssign ? 1 : 0
  const workStationType = isByStation ? (entry.employeeType ?? 0) : 0
  if (isByStation && !station) {
    const nothing = { workCommission: 0, workCommissionType: '', assignWorkCommission: 0, assignWorkCommissionType: '' }
    return { ...nothing, isAssign, workStationType } as const
  }
  const p = (isByStation && station) || ''
  return {
    isAssign,
    workStationType,
    workCommission: toNumber(entry[`workCommission${p}`]),
    workCommissionType: own[`workCommissionType${p}`] ?? '',
    assignWorkCommission: isAssign && toNumber(entry[`assignWorkCommission${p}`]),
    assignWorkCommissionType: own[`assignWorkCommissionType${p}`] ?? '',
  } as const
}

/** Gifts and package uses name their item themselves, and a card's key is its id and its tier. */
function sentItemID(key: string, { type, contentID }: OrderLine) {
  if (contentID !== undefined) return String(contentID)
  return type === 'debitcard' ? key.replace(/_[^_]*$/, '') : itemIDOf(key)
}

/**
 * The order's lines, numbered. Each tip goes to the first credit of its employee on its line. A till whose line keys
 * have another form passes `idOf`.
 */
export function sentLines(value: OrderConfirmValue, idOf = sentItemID): SentLine[] {
  const tips = new Map<string, LineTip>()
  for (const tip of value.EmployeeTipDetails ?? []) tips.set(`${tip.orderIdx} ${tip.employeeId}`, tip)
  const takeTip = (orderIdx: number, EmployeeID: string) => {
    const key = `${orderIdx} ${EmployeeID}`
    const tip = tips.get(key)
    tips.delete(key)
    return toNumber(tip?.tipAmount)
  }

  return Object.entries(value.data).map(([key, line], index) => {
    const orderIdx = index + 1
    const itemID = idOf(key, line)
    const pay = value.data_pay[key]
    const own = value.commission[key] ?? {}
    const credits = Object.entries(value.employee[key] ?? {}).map(([employeeKey, entry]): SentCredit => {
      const { EmployeeID } = readEmployeeKey(employeeKey)
      const kind = isSoldByKind(value, line.type) ? kindOf(entry.employeeType) : ''
      return {
        orderIdx,
        itemID,
        line,
        EmployeeID,
        entry,
        saleCommission: toNumber(entry[`saleCommission${kind}`]),
        saleCommissionType: own[`saleCommissionType${kind}`] ?? '',
        ...workOf(isWorkedByStation(value, line.type), own, employeeKey, entry),
        tipAmount: takeTip(orderIdx, EmployeeID),
      }
    })
    return {
      orderIdx,
      key,
      itemID,
      line,
      cash: toNumber(pay?.cash),
      consume: toNumber(pay?.consume),
      total: readAmount(pay?.cash).plus(readAmount(pay?.consume)).toNumber(),
      own,
      credits,
    }
  })
}

/** Turns rows into one array per field. Without rows, the arrays are sent empty. */
export function columns<Row, Readers extends Record<string, (row: Row) => unknown>>(rows: Row[], readers: Readers) {
  const lists = Object.entries(readers).map(([field, read]) => [field, rows.map((row) => read(row))])
  return Object.fromEntries(lists) as { [Field in keyof Readers]: ReturnType<Readers[Field]>[] }
}

/** Returns the service fields that every kind of sale posts. */
export function serviceFields(lines: SentLine[]) {
  const services = lines.filter(({ line }) => line.type === 'service')
  return {
    ...columns(services, {
      ServiceID: ({ itemID }) => itemID,
      ServiceQty: ({ line }) => toNumber(line.qty),
      ServiceTotal: ({ total }) => total,
      ServiceExtracharge: ({ line }) => toNumber(line.extracharge),
      ServiceMemo: ({ line }) => line.memo,
      ServiceOrderIdx: ({ orderIdx }) => orderIdx,
      ServiceWorkCommission: ({ own }) => toNumber(own.workCommission),
      ServiceWorkCommissionType: ({ own }) => own.workCommissionType ?? '',
      ServiceAssignWorkCommission: ({ own }) => toNumber(own.assignWorkCommission),
      ServiceAssignWorkCommissionType: ({ own }) => own.assignWorkCommissionType ?? '',
      ServiceExtWorkCommission: () => 0,
    }),
    ...columns(
      services.flatMap(({ credits }) => credits),
      {
        ServiceEmployeeServiceID: ({ itemID }) => itemID,
        ServiceEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
        ServiceEmployeeID: ({ EmployeeID }) => EmployeeID,
        ServiceEmployeeWorkCommission: ({ workCommission }) => workCommission,
        ServiceEmployeeWorkCommissionType: ({ workCommissionType }) => workCommissionType,
        ServiceEmployeeIsAssign: ({ isAssign }) => isAssign,
        ServiceEmployeeAssignWorkCommission: ({ assignWorkCommission }) => assignWorkCommission,
        ServiceEmployeeAssignWorkCommissionType: ({ assignWorkCommissionType }) => assignWorkCommissionType,
        ServiceEmployeeExtWorkCommission: () => 0,
        ServiceEmployeeWorkStationType: ({ workStationType }) => workStationType,
      },
    ),
  }
}

/** Returns the goods fields that every kind of sale posts. */
export function goodsFields(lines: SentLine[]) {
  const goods = lines.filter(({ line }) => line.type === 'goods')
  return {
    ...columns(goods, {
      GoodsID: ({ itemID }) => itemID,
      GoodsQty: ({ line }) => toNumber(line.qty),
      GoodsExtracharge: ({ line }) => toNumber(line.extracharge),
      GoodsTotal: ({ total }) => total,
      GoodsMemo: ({ line }) => line.memo,
      GoodsOrderIdx: ({ orderIdx }) => orderIdx,
      GoodsSaleCommission: ({ own }) => toNumber(own.saleCommission),
      GoodsSaleCommissionType: ({ own }) => own.saleCommissionType ?? '',
    }),
    ...columns(
      goods.flatMap(({ credits }) => credits),
      {
        GoodsEmployeeGoodsID: ({ itemID }) => itemID,
        GoodsEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
        GoodsEmployeeID: ({ EmployeeID }) => EmployeeID,
        GoodsEmployeeSaleCommission: ({ saleCommission }) => saleCommission,
        GoodsEmployeeSaleCommissionType: ({ saleCommissionType }) => saleCommissionType,
      },
    ),
  }
}

/** The order's time: `now` by the store's clock, or the minute that somebody has chosen, with the seconds of `now`. */
export const orderTime = (chosen: Date | undefined, now: Date) =>
  `${dayjs(chosen ?? now).format('YYYY-MM-DD HH:mm')}:${dayjs(now).format('ss')}`
