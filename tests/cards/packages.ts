import { ask, currentSession, post, type Page } from '../support'

/** Sells a package to the first member behind the app's back. Returns the parameters of the page that uses it. */
export async function sellPackage(page: Page, name: string) {
  const [{ MemberID, UserName }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const { CardID, SalePrice } = (await ask(page, 'APP_V2MTimes', { Tag: 0 })).find(({ CardDesc }) => CardDesc === name)
  const { storeID: StoreID } = await currentSession(page)
  const line = { TimesID: [CardID], TimesQty: [1], TimesTotal: [SalePrice], TimesOrderIdx: [1] }
  const { OrderPaperNO } = await post(page, 'App_V2TimesOrderAdd', { StoreID, MemberID, ...line, XianJin: SalePrice })
  return { MemberID, UserName, CardID, PaperNO: OrderPaperNO }
}
