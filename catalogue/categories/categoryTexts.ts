import { CATEGORY, type CategoryRecord } from '@/controls/categories/categories'
import { textsOf } from '@/core/language/language'
import type { Code } from '@/core/values/codes'

const listText = textsOf('dataSettingCore007.category')
const editorText = textsOf('dataSettingCore006.category')

const KINDS = {
  [CATEGORY.goods]: { list: 'goodsCategory', editor: 'goodsCategory' },
  [CATEGORY.services]: { list: 'serviceCategory', editor: 'serviceCategory' },
  [CATEGORY.packages]: { list: 'timesCategory', editor: 'timesCategory' },
  [CATEGORY.cards]: { list: 'storedValueCategory', editor: 'storedValueCategory' },
  [CATEGORY.tableAreas]: { list: 'tableArea', editor: 'areaName' },
} as const
const OTHER_KIND = { list: 'category', editor: 'categoryName' } as const

const kindOf = (Type?: Code) => Object.entries(KINDS).find(([code]) => code === String(Type))?.[1] ?? OTHER_KIND

export const addTitle = (Type?: Code) => listText('addTitle', { categoryName: listText(kindOf(Type).list) })

export const nameLabel = (Type?: Code) => editorText(kindOf(Type).editor)

/** Returns `undefined` for a category without a reminder. */
export const reminderLine = ({ RemindDay }: CategoryRecord) =>
  Number(RemindDay) ? listText('reminderDays', { days: RemindDay }) : undefined
