import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { DEMO_PASSWORD } from './accounts'
import { answer } from './index'
import type { Parameters } from './server'
import type { Code } from './world'

// On a busy machine, more than the usual five seconds can pass between two requests.
const server = createServer({ keepAliveTimeout: 60_000 }, (request, response) => void answer(request, response))
const listening = once(server.listen(0).unref(), 'listening')
let clients = 0

/** Speaks to the backend as the app does, in a world of its own. */
export class TestClient {
  token = ''
  private readonly world = `test-${++clients}`

  async request(method: 'GET' | 'POST', path: string, { query = {}, body }: { query?: object; body?: object } = {}) {
    await listening
    const { port } = server.address() as AddressInfo
    const parameters = new URLSearchParams(Object.entries(query).map(([name, value]) => [name, String(value)]))
    const response = await fetch(`http://localhost:${port}${path}?${parameters}`, {
      method,
      headers: { Cookie: `demo_world=${this.world}`, Authorization: this.token, 'Content-Type': 'application/json' },
      body: body && JSON.stringify(body),
    })
    return (await response.json()) as Parameters
  }

  async signIn(account: string, password = DEMO_PASSWORD) {
    const reply = await this.request('POST', '/userApi/loginMerchantApp', { body: { mobile: account, password } })
    this.token = reply.data?.Token ?? ''
    return reply
  }

  query = (name: string, query?: object) => this.request('GET', `/fastApi/apiGet/query/${name}`, { query })
  object = (name: string, query?: object) => this.request('GET', `/fastApi/apiGet/dataObject/${name}`, { query })
  post = (name: string, body: object = {}) => this.request('POST', `/fastApi/apiPost/${name}`, { body })

  /** The rows of a query that must succeed. */
  async rows(name: string, query?: object): Promise<Parameters[]> {
    const { data, message } = await this.query(name, query)
    if (!data) throw new Error(message)
    return data.StdQuery
  }

  /** The code that was sent last to a number or address; "captcha" for the answer to the last picture. */
  async lastCode(target: string) {
    const { data } = await this.request('GET', '/demo/codes')
    return (data as Code[]).findLast((sent) => sent.target === target)!.code
  }
}
