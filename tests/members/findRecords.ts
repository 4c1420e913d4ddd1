import { ask, currentSession, type Page } from '../support'

/** A data object as the user who is signed in gets it. */
export async function askObject(page: Page, name: string, params: Record<string, string>) {
  const headers = { Authorization: (await currentSession(page)).token }
  const response = await page.request.get(`/fastApi/apiGet/dataObject/${name}`, { params, headers })
  return (await response.json()).data
}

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
    const { $2: history } = await askObject(page, 'App_MemberBodyReport', { MemberID })
    return history.length >= days ? { MemberID, UserName } : undefined
  })

export const memberWithOpportunity = (page: Page) =>
  firstOf(page, async (MemberID) => {
    const [opportunity] = await ask(page, 'App_V2MemberOpp', { MemberID })
    return opportunity && { MemberID }
  })

/** A stored-value card with at least so many entries in this log. */
export const cardWithLog = (page: Page, log: string, entries = 1) =>
  firstOf(page, async (MemberID) => {
    for (const { CardID, Idx: CardIdx } of (await askObject(page, 'APP_V2MemberDetail', { MemberID })).$6) {
      const card = { MemberID, CardID, CardIdx }
      if ((await ask(page, log, card)).length >= entries) return card
    }
  })

export const usedPackage = (page: Page) =>
  firstOf(page, async (MemberID) => {
    for (const { PaperNO: CardPaperNO } of (await askObject(page, 'APP_V2MemberDetail', { MemberID })).$2) {
      const key = { MemberID, CardPaperNO }
      if ((await ask(page, 'APP_V2MemberTimesConsumeLog', key)).length > 1) return key
    }
  })
