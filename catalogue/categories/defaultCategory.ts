import { listCategories } from '@/controls/categories/categories'
import type { Code } from '@/core/values/codes'
import { preselected } from '../products/preselection'

/** The names that the backend gives to a new merchant's first category: in China, and abroad. */
const DEFAULT_NAMES = ['默认分类', 'Default']

/** The category that a new product starts with. It has no fields if the user has to choose. */
export async function defaultCategory(Type: Code): Promise<{ CateNO?: Code; CateDesc?: string }> {
  const category = preselected(await listCategories(Type), ({ CateDesc }) => DEFAULT_NAMES.includes(CateDesc))
  return category ? { CateNO: category.CateNO, CateDesc: category.CateDesc } : {}
}
