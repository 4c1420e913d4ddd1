import { ask, askRecord, type Page } from '../support'

/** The first thing that `find` finds for any member. */
async function firstOf<Found>(page: Page, find: (MemberID: string, UserName: string) => Promise<Found | undefined>) {
  for (const { MemberID, UserName } of await ask(page, 'App_V2AllMember')) {
    const found = await find(MemberID, UserName)
    if (found) return found
  }
  throw new Error('No member of the demo data fits.')
}

/** A member who was measured on at least so many days. */
export const measuredMember = (page: Page, days = 5) =>
  firstOf(page, async (MemberID, UserName) => {
    const { $2: history } = await askRecord(page, 'App_MemberBodyReport', { MemberID })
    return history.length >= days ? { MemberID, UserName } : undefined
  })

/** A member with an opportunity that is still open. */
export const memberWithOpportunity = (page: Page) =>
  firstOf(page, async (MemberID) => {
    const { $5: open } = await askRecord(page, 'APP_V2MemberDetail', { MemberID })
    return open.length ? { MemberID } : undefined
  })

/** A stored-value card with at least so many entries in this log. */
export const cardWithLog = (page: Page, log: string, entries = 1) =>
  firstOf(page, async (MemberID) => {
    for (const { CardID, Idx: CardIdx } of (await askRecord(page, 'APP_V2MemberDetail', { MemberID })).$6) {
      const card = { MemberID, CardID, CardIdx }
      if ((await ask(page, log, card)).length >= entries) return card
    }
  })

export const usedPackage = (page: Page) =>
  firstOf(page, async (MemberID) => {
    for (const { PaperNO: CardPaperNO } of (await askRecord(page, 'APP_V2MemberDetail', { MemberID })).$2) {
      const key = { MemberID, CardPaperNO }
      if ((await ask(page, 'APP_V2MemberTimesConsumeLog', key)).length > 1) return key
    }
  })
