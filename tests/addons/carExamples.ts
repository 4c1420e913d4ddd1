/*
 * Lists example states of the car care pages, each with the account and parameters to open it.
 * Parameters that depend on stored data are functions, which look up a suitable work order through
 * the page when they are called.
 */
import { accounts } from '@/demo-backend/accounts'
import { askRecord, type Example, type Examples, type Page } from '../support'
import { latestWorkOrder } from './workOrders'

const account = accounts.carCare.owner

/**
 * Returns a function, so the order is looked up when the example is opened and not when this
 * module loads.
 */
const inState = (Tag: number, UpdateFlag: string) => async (page: Page) => ({
  UpdateFlag,
  PaperNO: await latestWorkOrder(page, Tag),
})

const inProgress = (name: string, act?: Example['act']): Example => ({ name, account, params: inState(0, 'U'), act })

async function vehicleInShop(page: Page) {
  // Goes from the latest order with Tag 3 to its record, which names the car.
  const { CarID } = await askRecord(page, 'App_CarOrder', { PaperNO: await latestWorkOrder(page, 3) })
  return { UpdateFlag: 'U', CarID }
}

export const carExamples = {
  qmei_car_list: { account },
  qmei_car_modify: { account, params: vehicleInShop },
  qmei_construction_list: { account },
  qmei_construction_history: { account, params: { action: 'toolbar' } },
  qmei_construction_modify: [
    { name: 'new', account, params: { UpdateFlag: 'I' } },
    inProgress('in progress'),
    inProgress('check', (screen) => screen.getByRole('tab').last().click()),
    inProgress('payment', (screen) => screen.locator('.settle').click()),
    { name: 'handed over', account, params: inState(4, 'V') },
  ],
} satisfies Examples
