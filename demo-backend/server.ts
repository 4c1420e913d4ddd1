import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Employee, MerchantData, Store } from './model'
import { worldOf, type World } from './world'

/** Query parameters are texts, posted values keep their JSON types. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- what peers send is checked where it is used
export type Parameters = Record<string, any>

/** Who asks, as the token tells. */
export interface Caller {
  employee: Employee
  /** The store that the employee works in now. */
  store: Store
  world: World
}

type Answer<Result> = (parameters: Parameters, data: MerchantData, caller: Caller) => Result | Promise<Result>
type Rows<Row> = Row[] | { rows: Row[]; totals: Record<string, unknown> }

export interface PathRequest {
  parameters: Parameters
  body: Parameters
  raw: Buffer
  headers: IncomingMessage['headers']
  world: World
  /** Absent on the paths that need no sign-in. */
  caller: Caller
  data: MerchantData
}
type PathAnswer = (request: PathRequest) => unknown

/** What a handler throws to say no: the app shows the message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly data?: unknown,
  ) {
    super(message)
  }
}

/** A whole envelope, for the paths whose reply has fields beside `data`; `raw` replaces the envelope itself. */
export class Envelope {
  constructor(readonly fields: Record<string, unknown>) {}
}
export class RawReply {
  constructor(
    readonly content: string | Buffer,
    readonly type: string,
  ) {}
}

const handlers = new Map<string, Answer<unknown>>()
const paths = new Map<string, { answer: PathAnswer; anonymous: boolean }>()

function register<Entry>(table: Map<string, Entry>, name: string, entry: Entry) {
  if (table.has(name)) throw new Error(`Two handlers answer ${name}.`)
  table.set(name, entry)
}

/** A list: the server cuts the page that was asked for and counts all rows. */
export function answerQuery<Row>(name: string, answer: Answer<Rows<Row>>) {
  register(handlers, `query/${name}`, async (parameters, data, caller) => {
    const found = await answer(parameters, data, caller)
    const { rows, totals } = Array.isArray(found) ? { rows: found, totals: {} } : found
    const start = Number(parameters.start) || 0
    const length = parameters.length === undefined ? rows.length : Number(parameters.length)
    return { StdQuery: rows.slice(start, start + length), StdQuerySum: { RowsCount: rows.length, ...totals } }
  })
}

/** One record, or several result sets named `$1`, `$2` and so on. */
export function answerObject<Result extends object>(name: string, answer: Answer<Result | undefined>) {
  register(handlers, `dataObject/${name}`, answer)
}

export function answerPost<Result>(name: string, answer: Answer<Result>) {
  register(handlers, `post/${name}`, answer)
}

/** A path of its own beside the named entry points. Upper and lower case are alike, as for the app. */
export function answerPath(method: 'GET' | 'POST', path: string, answer: PathAnswer, options = { anonymous: false }) {
  register(paths, `${method} ${path.toLowerCase()}`, { answer, ...options })
}

async function readBody(request: IncomingMessage) {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk)
  return Buffer.concat(chunks)
}

function parseBody(raw: Buffer, type = ''): Parameters {
  return raw.length && type.includes('json') ? JSON.parse(raw.toString()) : {}
}

function identify(world: World, token: string | undefined): Caller | undefined {
  const signedIn = token === undefined ? undefined : world.signIns.get(token)
  const data = signedIn && world.merchants.get(signedIn.MerchantNO)
  const employee = data?.employees.find(({ EmployeeID }) => EmployeeID === signedIn?.EmployeeID)
  const store = data?.stores.find(({ StoreID }) => StoreID === employee?.StoreID)
  return employee && store && { employee, store, world }
}

class ExpiredToken extends Error {}

/** Answers the request if it is for the backend; false leaves it to the app's own files. */
export async function answer(request: IncomingMessage, response: ServerResponse) {
  const { pathname, searchParams } = new URL(request.url ?? '/', 'http://localhost')
  const method = request.method ?? 'GET'
  const named = /^\/fastApi\/(?:apiGet\/(query|dataObject)|api(Post))\/([^/]+)$/.exec(pathname)
  const own = paths.get(`${method} ${pathname.toLowerCase()}`)
  if (!named && !own) return false

  const world = worldOf(request.headers.cookie)
  const parameters = Object.fromEntries(searchParams)
  const raw = await readBody(request)
  let reply: Envelope | RawReply
  try {
    const body = parseBody(raw, request.headers['content-type'])
    const caller = identify(world, request.headers.authorization)
    const data = caller && world.merchants.get(caller.employee.MerchantNO)
    if (own) {
      if (!caller && !own.anonymous) throw new ExpiredToken()
      const result = await own.answer({
        parameters,
        body,
        raw,
        headers: request.headers,
        world,
        caller: caller!,
        data: data!,
      })
      reply = result instanceof Envelope || result instanceof RawReply ? result : new Envelope({ data: result ?? null })
    } else {
      if (!caller || !data) throw new ExpiredToken()
      const [, kind = 'post', , name] = named!
      const handler = handlers.get(`${kind}/${name}`)
      if (!handler) throw new Refusal(`The demo backend does not answer ${kind} ${name} yet.`)
      const result = await handler(kind === 'post' ? body : parameters, data, caller)
      reply = new Envelope({ data: result ?? null })
    }
  } catch (error) {
    if (error instanceof ExpiredToken) {
      reply = new Envelope({ success: false, message: 'Please sign in again.', tokenTimeout: true, data: null })
    } else if (error instanceof Refusal) {
      reply = new Envelope({ success: false, message: error.message, data: error.data ?? null })
    } else {
      console.error(`The demo backend failed at ${method} ${pathname}:`, error)
      reply = new Envelope({ success: false, message: 'The demo backend failed.', data: null })
    }
  }
  if (reply instanceof RawReply) {
    response.setHeader('Content-Type', reply.type).end(reply.content)
  } else {
    const envelope = { success: true, message: '', tokenTimeout: false, ...reply.fields }
    response.setHeader('Content-Type', 'application/json').end(JSON.stringify(envelope))
  }
  return true
}
