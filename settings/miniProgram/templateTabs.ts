import { isCode, type Code } from '@/core/values/codes'

export interface TemplateCategory {
  CateNO: Code
  CateDesc: string
  /** Empty or 0 for a top-level category. */
  PCateNO?: Code | null
  /** Empty for all trades. */
  SysVersion?: string | null
}

/** The trade's top-level categories, each followed by its children. Deeper levels are left out. */
export function categoriesInTabOrder(categories: TemplateCategory[], trade: string) {
  const own = categories.filter(({ SysVersion }) => !SysVersion || SysVersion === trade)
  return own
    .filter(({ PCateNO }) => isCode(PCateNO || 0, 0))
    .flatMap((parent) => [parent, ...own.filter(({ PCateNO }) => isCode(PCateNO, parent.CateNO))])
}
