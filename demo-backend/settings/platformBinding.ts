import { randomUUID } from 'node:crypto'
import { answerOpenPath, answerPath, type PathRequest } from '../server'
import { requireStore } from '../access'
import { outsidePage } from './outsidePage'
import { findStore } from './stores'

/** What each authorisation that was begun will do once the merchant agrees. A ticket works once. */
const tickets = new Map<string, () => void>()

function authorisationAddress({ headers }: PathRequest, bind: () => void) {
  const ticket = randomUUID()
  tickets.set(ticket, bind)
  return new URL(`/demo/platform/${ticket}`, headers.referer ?? `http://${headers.host}`).href
}

answerPath('GET', '/douyin/getOAuthUrl', 'manager', (request) => {
  const store = findStore(request.data, request.parameters.StoreID)
  return authorisationAddress(request, () => {
    store.DouYinStoreID = `DY-${request.data.merchant.MerchantNO}-${store.StoreID}`
    store.DouYinStoreDesc = store.StoreDesc
  })
})

answerPath('GET', '/meituan/goToAuth', 'manager', (request) => {
  const { storeId, shopId = '', accountId = '' } = request.parameters
  const store = findStore(request.data, storeId)
  requireStore(request.caller, store)
  return authorisationAddress(request, () => {
    store.MeiTuanStoreID = shopId
    store.MeiTuanAccountId = accountId
  })
})

const platformPage = (content: string) => outsidePage('Demo platform', content)

// Stands in for the platform's own page.
answerOpenPath('GET', '/demo/platform/*', ({ file: ticket, parameters }) => {
  const bind = tickets.get(ticket)
  if (!bind) return platformPage('This link has expired.')
  if (!parameters.agree) return platformPage('<a href="?agree=1">Connect this store</a>')
  tickets.delete(ticket)
  bind()
  return platformPage('The store is connected. Go back and pull down to refresh.')
})
