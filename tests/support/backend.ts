import type { Page } from '@playwright/test'
import { currentSession } from './session'

const signedIn = async (page: Page) => ({ Authorization: (await currentSession(page)).token })

/** The rows that a query returns to the user who is signed in. */
export async function ask(page: Page, query: string, params: Record<string, string | number> = {}) {
  const response = await page.request.get(`/fastApi/apiGet/query/${query}`, { params, headers: await signedIn(page) })
  const reply = await response.json()
  if (!reply.success) throw new Error(`${query} was refused: ${reply.message}`)
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each query has rows of its own
  return reply.data.StdQuery as any[]
}

/** The record that a data object returns to the user who is signed in. */
export async function askRecord(page: Page, name: string, params: Record<string, string | number> = {}) {
  const url = `/fastApi/apiGet/dataObject/${name}`
  const reply = await (await page.request.get(url, { params, headers: await signedIn(page) })).json()
  if (!reply.success) throw new Error(`${name} was refused: ${reply.message}`)
  return reply.data
}

/** Posts as the user who is signed in, to set a test up. Returns the reply's data, and throws on a refusal. */
export async function post(page: Page, name: string, data: object) {
  const response = await page.request.post(`/fastApi/apiPost/${name}`, { data, headers: await signedIn(page) })
  const reply = await response.json()
  if (!reply.success) throw new Error(`${name} was refused: ${reply.message}`)
  return reply.data
}

/** What does not add up in the books of the merchant. */
export async function audit(page: Page) {
  const response = await page.request.get('/demo/audit', { headers: await signedIn(page) })
  return (await response.json()).data
}

/** Sets how the payment provider answers from now on. */
export const tellAcquirer = (page: Page, answer: 'paid' | 'waiting' | 'refused') =>
  page.request.post('/demo/acquirer', { data: { answer } })

/** The posts of this name from now on, as they are sent. */
export function postsOf(page: Page, name: string) {
  const posts: Array<Record<string, unknown>> = []
  page.on('request', (request) => request.url().endsWith(`/${name}`) && posts.push(request.postDataJSON()))
  return posts
}

const named = (name: string) => (url: URL) => url.pathname.endsWith(`/${name}`)

/** Waits until the next answer of this name is there. Begin before what causes it: until then, the page is busy. */
export async function nextAnswer(page: Page, name: string) {
  const response = await page.waitForResponse((response) => named(name)(new URL(response.url())))
  await response.finished()
}

/** The next request of this name never reaches the backend. */
export const loseRequest = (page: Page, name: string) => page.route(named(name), (route) => route.abort(), { times: 1 })

/** The next post of this name arrives, and the first query of the other name after it doesn't. */
export const loseRequestAfter = (page: Page, postName: string, name: string) =>
  page.route(
    named(postName),
    async (route) => {
      await loseRequest(page, name)
      await route.continue()
    },
    { times: 1 },
  )

/** Lets the backend take the next request of this name, and loses its answer. */
export const loseAnswer = (page: Page, name: string) =>
  page.route(
    named(name),
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

/** The sign-in expires just before the next post of this name arrives, so that no other request meets it first. */
export const expireAt = (page: Page, name: string) =>
  page.route(
    named(name),
    async (route) => {
      await page.request.post('/demo/expire')
      await route.continue()
    },
    { times: 1 },
  )
