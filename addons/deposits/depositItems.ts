import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import { DEFAULT_DAYS, getLikeValue, SOURCE } from './depositRules'

/** A kind of goods that members may leave at the store. */
export interface DepositItem {
  RowID?: Code
  GoodsID: Code
  GoodsDesc: string
  /** The unit in which it is counted. */
  SpecType: string
  /** For how many days it is kept. */
  Day?: Code | null
  Type?: Code | null
  GoodsPic?: string
}

/** Goods of the store's catalogue that can become a deposit item. */
export type ImportCandidate = Omit<DepositItem, 'Type'> & { CateDesc: string }

export interface ItemForm extends Pick<DepositItem, 'GoodsID' | 'GoodsDesc' | 'SpecType'> {
  UpdateFlag: 'I' | 'U'
  Day: Code
  Type: number
}

export type ItemPost = (ItemForm & { GoodsPic: string }) | { UpdateFlag: 'D'; GoodsID: Code }

export const itemKey = ({ RowID, GoodsID }: Pick<DepositItem, 'RowID' | 'GoodsID'>) => String(RowID || GoodsID)

export const listItems = (keywords: string, start = 0, length = 100000) =>
  $frame.getStdQueryData<DepositItem>('APP_DepositGoodsStd', { GoodsDesc: getLikeValue(keywords), start, length })

export const listCandidates = (keywords: string, query: { CateNO: Code; start: number; length: number }) =>
  $frame.getStdQueryData<ImportCandidate>('APP_DepositImportGoodsStd', { GoodsDesc: getLikeValue(keywords), ...query })

const modifyItem = (form: ItemPost) => $frame.postBusiness('APP_DepositGoodsModify', form)

export const saveItem = (form: ItemForm) => modifyItem({ ...form, Day: Number(form.Day), GoodsPic: '' })

export const deleteItem = ({ GoodsID }: DepositItem) => modifyItem({ GoodsID, UpdateFlag: 'D' })

export const importItem = ({ GoodsID, GoodsDesc, SpecType, Day, GoodsPic }: ImportCandidate) =>
  modifyItem({
    GoodsID,
    GoodsDesc,
    SpecType: SpecType || '',
    Day: Number(Day) || DEFAULT_DAYS,
    Type: SOURCE.imported,
    GoodsPic: GoodsPic || '',
    UpdateFlag: 'I',
  })
