import { isCode, type Code } from '@/core/values/codes'
import { mergeChoices, mergerOf } from '@/core/values/versions'
import type { GoodsRecord, OrderMethodFlags, Printer, PrinterForm } from './goods'
import type { GoodsDraft } from './goodsDraft'

export type OrderMethod = '1' | '2' | '3' | '4' | '5'

/** By store id: the number of the chosen printer, or an empty list. */
export type PrinterChoices = Record<string, Code[]>

/** What the catering goods editor adds to the draft. */
export interface CateringFields {
  DistributionTypes: OrderMethod[]
  KitchPrintDevice: PrinterChoices
  LabelPrintDevice: PrinterChoices
}

/** Only restaurants have the two dine-in methods. */
export const orderMethodsOf = (trade: string): OrderMethod[] =>
  trade.toLowerCase() === 'canyin' ? ['1', '2', '3', '4', '5'] : ['1', '2', '4']

export const mergeCateringGoods = mergerOf<GoodsDraft & CateringFields>({
  DistributionTypes: mergeChoices,
  KitchPrintDevice: mergerOf(),
  LabelPrintDevice: mergerOf(),
})

export const blankCateringFields = (shown: OrderMethod[]): CateringFields => ({
  DistributionTypes: [...shown],
  KitchPrintDevice: {},
  LabelPrintDevice: {},
})

export function cateringFieldsOf(
  record: Pick<GoodsRecord, '$1' | keyof OrderMethodFlags>,
  shown: OrderMethod[],
): CateringFields {
  const choicesOf = (device: 'PrintDeviceNO' | 'LabelPrintDeviceNO') =>
    Object.fromEntries((record.$1 ?? []).map(({ StoreID, [device]: number }) => [StoreID, number ? [number] : []]))
  return {
    DistributionTypes: shown.filter((method) => isCode(record[`DistributionType${method}`], 1)),
    KitchPrintDevice: choicesOf('PrintDeviceNO'),
    LabelPrintDevice: choicesOf('LabelPrintDeviceNO'),
  }
}

const byID = (a: string, b: string) => a.localeCompare(b, 'en', { numeric: true })

function printerColumns(choices: PrinterChoices) {
  const stores = Object.keys(choices).sort(byID)
  return { stores, numbers: stores.map((store) => choices[store]?.[0] ?? null) }
}

/** Methods that the trade doesn't show are saved as allowed. */
export function orderMethodFlags(ticked: OrderMethod[], shown: OrderMethod[]): OrderMethodFlags {
  const flag = (method: OrderMethod) => Number(ticked.includes(method) || !shown.includes(method))
  return {
    DistributionType1: flag('1'),
    DistributionType2: flag('2'),
    DistributionType3: flag('3'),
    DistributionType4: flag('4'),
    DistributionType5: flag('5'),
  }
}

export function cateringFormOf(fields: CateringFields, shown: OrderMethod[]): OrderMethodFlags & PrinterForm {
  const kitchen = printerColumns(fields.KitchPrintDevice)
  const label = printerColumns(fields.LabelPrintDevice)
  return {
    ...orderMethodFlags(fields.DistributionTypes, shown),
    Kitchen_PD_StoreID: kitchen.stores,
    Kitchen_PD_NO: kitchen.numbers,
    Label_PD_StoreID: label.stores,
    Label_PD_NO: label.numbers,
  }
}

/** The stores that have printers, in the order of their ids. */
export function printersByStore(printers: Printer[]) {
  const names = new Map(printers.map(({ StoreID, StoreDesc }) => [String(StoreID), StoreDesc]))
  return [...names]
    .sort(([a], [b]) => byID(a, b))
    .map(([id, name]) => ({ id, name, printers: printers.filter(({ StoreID }) => isCode(StoreID, id)) }))
}
