/*
 * Produces the list of storefront links that a merchant can hand to customers. The trade selects
 * the pages, each page becomes a long URL with the merchant and store in its query, and a
 * `shorten` function supplied by the caller replaces it with a short one. Rows keep the order of
 * `PAGES`.
 */
import type { Code } from '@/core/values/codes'

/** The web app in which customers book, buy and order. */
export const DEFAULT_H5_BASE_URL = String(import.meta.env.VITE_H5_BASE_URL || '/store')

/**
 * Each `id` is also the last part of a translation key, so a new page needs a text as well. Write
 * `industries` in lower case, because the trade is lowered before the comparison.
 */
const PAGES = [
  { id: 'storeHome', path: 'pages/index/index' },
  { id: 'booking', path: 'packageA/pages/reserve/index' },
  { id: 'queue', path: 'packageA/pages/queue/index' },
  { id: 'service', path: 'pages/goods/service/cate_list/index' },
  { id: 'cardItem', path: 'pages/goods/times/cate_list/index' },
  { id: 'goods', path: 'pages/goods/goods/cate_list/index' },
  { id: 'memberCenter', path: 'pages/my/index/index' },
  { id: 'pointsMall', path: 'packageAct/points/goods_list' },
  { id: 'promoter', path: 'packageA/pages/my/promoter/index' },
  { id: 'takeoutPickup', path: 'packageA/pages/my/miniGoods/table_select?Type=1', industries: ['canyin'] },
  { id: 'dineIn', path: 'packageA/pages/my/miniGoods/table_select?Type=3', industries: ['canyin'] },
  { id: 'wifiMarketing', path: 'packageA/pages/wifi/index' },
] as const

type PageID = (typeof PAGES)[number]['id']

/** A page without `industries` serves every trade. */
const STOREFRONT_PAGES: ReadonlyArray<{ id: PageID; path: string; industries?: readonly string[] }> = PAGES

interface Storefront {
  merchantNO?: Code | null
  storeID?: Code | null
  baseUrl?: string
}

const trimmed = (value: Code | null | undefined) => String(value ?? '').trim()

/**
 * Trims and lowers the trade, so ` CanYin ` matches `canyin`. Without `industries` the optional
 * call gives `undefined`, which `?? true` turns into a match.
 */
export const getStorefrontPagesForIndustry = (tradeCode?: string | null) =>
  STOREFRONT_PAGES.filter(({ industries }) => industries?.includes(trimmed(tradeCode).toLowerCase()) ?? true)

/** Returns an empty text without a merchant number. The store "-1" stands for all stores. */
export function buildStorefrontUrl({
  path,
  merchantNO,
  storeID,
  baseUrl = DEFAULT_H5_BASE_URL,
}: Storefront & { path: string }) {
  const [merchant, store] = [trimmed(merchantNO), trimmed(storeID)]
  if (!merchant) return ''
  const parameters = [`MerchantNO=${encodeURIComponent(merchant)}`]
  // The values are text by now, so store 0 is the truthy `0` and is kept, while a blank store is
  // left out.
  if (store && store !== '-1') parameters.push(`StoreID=${encodeURIComponent(store)}`)
  // Slashes are stripped on both sides of the join, so `//a` under a base ending in `/` still
  // gives a single `/#/a`.
  const page = `${baseUrl.replace(/\/+$/, '')}/#/${path.replace(/^\/+/, '')}`
  // Some paths bring their own query, such as `?Type=1`, and must be continued with `&`.
  return page + (path.includes('?') ? '&' : '?') + parameters.join('&')
}

interface LinkSources extends Storefront {
  sysVersion?: string | null
  translate: (key: `overseasWorkbench.onlineStore.links.${PageID}`) => string
  shorten: (longUrl: string) => Promise<string>
}

/** Shortens all links at the same time, and rejects if any of them fails. */
export const buildStorefrontLinkRows = ({ sysVersion, translate, shorten, ...storefront }: LinkSources) =>
  Promise.all(
    getStorefrontPagesForIndustry(sysVersion).map(async ({ id, path }) => {
      const longUrl = buildStorefrontUrl({ ...storefront, path })
      // An empty URL short-circuits, so without a merchant number the rows come back with empty
      // links and `shorten` is not called.
      const url = longUrl && (await shorten(longUrl))
      return { id, title: translate(`overseasWorkbench.onlineStore.links.${id}`), url }
    }),
  )
