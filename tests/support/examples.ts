import type { FrameLocator, Page } from '@playwright/test'

/** How `everyPage.spec.ts` opens a page. `{}` opens it without parameters for the owner of the first demo merchant. */
export interface Example {
  /** Tells several examples of one page apart. */
  name?: string
  /** The demo account that is signed in. */
  account?: string
  /** The page's parameters, or how to find them in the demo data. */
  params?: object | ((page: Page) => Promise<object>)
  /** Leads to a state other than the first, such as a later step. It must not save: examples share their demo data. */
  act?: (screen: FrameLocator, page: Page) => Promise<unknown>
  /** The page closes at once in a browser, so it is only checked for errors. */
  closesItself?: boolean
}

/** The default export of `tests/<domain>/examples.ts`: at least one example for each of the domain's pages. */
export type Examples = Record<string, Example | Example[]>
