/** The backend sends an outcome only as text, so its colour goes by the words in it. */
export function getTagType(TagDesc?: string) {
  if (!TagDesc) return 'neutral'
  if (/成功|完成/.test(TagDesc)) return 'success'
  return /失败|异常/.test(TagDesc) ? 'danger' : 'warning'
}
