/*
 * Adds the tests' own windows and their parameters to the app's `Pages` by declaration merging,
 * which needs the imports that make this a module.
 */
import type { Code } from '@/core/values/codes'
import type { NoParameters } from '@/core/shell/pages'

declare module '@/core/shell/pages' {
  interface Pages {
    bench_form: NoParameters
    bench_order: NoParameters
    test_card_sale: { type?: 'debitcard' | 'times' }
    test_requests: NoParameters
    test_store_list: NoParameters
    test_window: { hears?: string[]; fails?: boolean; label?: string; StoreID?: Code; StoreDesc?: string }
  }
}
