import type { MerchantData } from './model'

/** A copy whose tables are copied when they are first used: most work touches few of them. */
export function copyOf(data: MerchantData): MerchantData {
  const copy = {} as MerchantData
  for (const table of Object.keys(data) as (keyof MerchantData)[]) {
    const keep = (value: unknown) => Object.defineProperty(copy, table, { value, enumerable: true, writable: true })
    Object.defineProperty(copy, table, {
      enumerable: true,
      configurable: true,
      get() {
        const own = structuredClone(data[table])
        keep(own)
        return own
      },
      set: keep,
    })
  }
  return copy
}

/** Makes a change that may be refused halfway. It is tried on a copy first, so a refusal leaves the data as it was. */
export function tryFirst<Result>(data: MerchantData, change: (data: MerchantData) => Result) {
  change(copyOf(data))
  return change(data)
}
