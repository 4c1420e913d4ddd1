import type { PrintLogRow } from './printLog'

const TONES = { printed: 'success', failed: 'danger' } as const

/** The colour of an outcome goes by the Chinese words in its text. For other languages the backend can add `Outcome`. */
export function getTagType({ TagDesc, Outcome }: Pick<PrintLogRow, 'TagDesc' | 'Outcome'>) {
  if (!TagDesc) return 'neutral'
  if (/成功|完成/.test(TagDesc)) return 'success'
  if (/失败|异常/.test(TagDesc)) return 'danger'
  return (Outcome && TONES[Outcome]) || 'warning'
}
