import { randomUUID } from 'node:crypto'
import type { AggregatorNames, Binding } from '@/settings/delivery/aggregator'
import { isSame } from '../filters'
import type { MerchantData } from '../model'
import { answerOpenPath, answerPath, answerQuery, Refusal } from '../server'
import { outsidePage } from './outsidePage'
import type { World } from '../world'
import { outsideService, SECRET_MARK } from './outsideService'
import { findStore } from './stores'

// A stand-in for the delivery aggregator, with the two pages of its own that the app opens.

const requireAggregator = outsideService('/demo/aggregator', 'The delivery service is not available at the moment.')

/** Authorizations that have been asked for, by the one-time ticket in their address. */
const pending = new Map<string, { world: World; data: MerchantData; StoreID: string; category: string }>()

const bindingsOf = ({ deliveryBindings }: MerchantData, StoreID: unknown) =>
  deliveryBindings.filter((binding) => isSame(binding.StoreID, StoreID))

function unbind(data: MerchantData, StoreID: string) {
  data.deliveryBindings = data.deliveryBindings.filter((binding) => binding.StoreID !== StoreID)
}

const webPage = (content: string) => outsidePage('Demo delivery service', content)

answerQuery<Binding>('PC_Distribution', 'manager', ({ StoreID, Type }, data) =>
  isSame(Type, 2) ? bindingsOf(data, StoreID).map(() => ({ Token: SECRET_MARK })) : [],
)

answerPath('GET', '/myt/getStoreDesc', 'manager', ({ parameters, data, world }): AggregatorNames => {
  const store = findStore(data, parameters.StoreID)
  if (!bindingsOf(data, store.StoreID).length) throw new Refusal('This store is not connected.')
  requireAggregator(world)
  return { merchant_name: data.merchant.MerchantDesc, shop_name: store.StoreDesc }
})

answerPath('GET', '/myt/getOAuthUrl', 'manager', ({ parameters, data, world, headers }) => {
  const { StoreID } = findStore(data, parameters.StoreID)
  if (!parameters.category) throw new Refusal('Choose the industry of the store.')
  requireAggregator(world)
  const ticket = randomUUID()
  pending.set(ticket, { world, data, StoreID, category: parameters.category })
  return `${headers.origin ?? `http://${headers.host}`}/myt/authorize/${ticket}`
})

answerOpenPath('GET', '/myt/authorize/*', () =>
  webPage('<form method="post"><button>Authorize the store</button></form>'),
)

answerOpenPath('POST', '/myt/authorize/*', ({ file: ticket }) => {
  const asked = pending.get(ticket)
  if (!asked) return webPage('<p>This link is no longer valid.</p>')
  const { world, data, StoreID, category } = asked
  requireAggregator(world)
  pending.delete(ticket)
  unbind(data, StoreID)
  data.deliveryBindings.push({ StoreID, category, Token: randomUUID() })
  return webPage('<p>The store is connected. Go back to the app and pull down to refresh.</p>')
})

answerOpenPath('GET', '/myt/console', () =>
  webPage('<p>The real service lists the deliveries of your stores here.</p>'),
)

answerPath('GET', '/myt/un_oauth', 'manager', ({ parameters, data, world }) => {
  const { StoreID } = findStore(data, parameters.StoreID)
  requireAggregator(world)
  unbind(data, StoreID)
})
