import { listCategories } from '@/controls/categories/categories'
import type { Code } from '@/core/values/codes'
import { preselected } from '../products/preselection'

/** The name that the backend gives to a new merchant's first category. */
const DEFAULT_NAME = '默认分类'

/** The category that a new product starts with. It has no fields if the user has to choose. */
export async function defaultCategory(Type: Code): Promise<{ CateNO?: Code; CateDesc?: string }> {
  const category = preselected(await listCategories(Type), ({ CateDesc }) => CateDesc === DEFAULT_NAME)
  return category ? { CateNO: category.CateNO, CateDesc: category.CateDesc } : {}
}
