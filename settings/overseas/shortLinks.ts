/*
 * Posts a long URL to the backend and returns the trimmed short link, throwing if the answer is
 * null or blank.
 */
import { httpClient } from '@/core/backend/http'

export async function shorten(longUrl: string) {
  const { data } = await httpClient<string | null>({ url: '/sl_utils/getShorUrl', method: 'POST', data: { longUrl } })
  const link = String(data ?? '').trim()
  if (!link) throw new Error('short link is empty')
  return link
}
