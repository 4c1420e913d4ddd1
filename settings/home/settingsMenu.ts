/*
 * Builds the settings home from a fixed table of sections, in which an entry becomes `false` when
 * the merchant's trade or location does not qualify for it. The `false` values are dropped first
 * and the sections left empty after that, so what remains keeps the order of the table.
 */
import type { TextName } from '@/core/language/textKeys'

export type Label = TextName<'settings-entry'>

interface Merchant {
  trade: string
  isMainland: boolean
}

const SERVICE_TRADES = ['mei', 'qmei', 'pet', 'jiaopei']

/** Returns the sections of the settings home with the entries that this merchant has. */
export function settingsMenu({ trade, isMainland }: Merchant) {
  const isCanyin = trade === 'canyin'
  const sellsServices = SERVICE_TRADES.includes(trade)
  const sections = [
    ['storePeople', ['brandInfo', 'storeInfo', 'employeeManage']],
    [
      'goodsCards',
      [
        sellsServices && 'serviceManage',
        'goodsManage',
        isCanyin && 'skuTemplate',
        sellsServices && 'timesCard',
        'debitCard',
      ],
    ],
    ['catering', [isCanyin && 'tableManage', isCanyin && 'requiredOrder', isCanyin && 'miniAppHome']],
    [
      'printing',
      ['printerSettings', 'printTemplate', isCanyin && 'goodsAreaPrint', isCanyin && 'goodsLabelPrint', 'printLog'],
    ],
    ['delivery', [isMainland && 'enableLocalDelivery', 'deliveryFee']],
    ['paymentSystem', ['paymentMethod', 'backup', 'systemParams']],
  ] as const
  // For `mei` the catering section holds three `false` values, shrinks to an empty list and then
  // disappears, because a length of 0 is falsy.
  return sections
    .map(([title, entries]) => ({ title, entries: entries.filter((entry) => entry !== false) }))
    .filter(({ entries }) => entries.length)
}

/**
 * Follows the table through the return type, so an entry added there needs no second declaration.
 */
export type Entry = ReturnType<typeof settingsMenu>[number]['entries'][number]
