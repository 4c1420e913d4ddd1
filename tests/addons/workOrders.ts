import { askRecord, open, type Page } from '../support'

/** The number of the latest work order in a state. */
export async function latestWorkOrder(page: Page, Tag: number): Promise<string> {
  return (await askRecord(page, 'App_CarOrderList', { Tag })).$1[0].PaperNO
}

/** Opens a work order that is in progress. */
export async function openWorkOrder(page: Page) {
  await open(page, 'qmei_construction_modify', { UpdateFlag: 'U', PaperNO: await latestWorkOrder(page, 0) })
}
