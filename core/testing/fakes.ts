import { vi } from 'vitest'

/** For unit tests: a shell that keeps preferences and notes, in order, what the page asks of it. */
export function fakeShell(stored: Record<string, unknown> = {}) {
  const prefs = new Map<string, string>()
  for (const [key, value] of Object.entries(stored)) prefs.set(key, JSON.stringify(value))
  const calls: string[] = []
  const answers: number[] = []
  const note = (call: string) => void calls.push(call)

  const shell = {
    prefs: {
      get: (key: string) => prefs.get(key),
      set: async (key: string, text: string) => {
        note(`write ${key}`)
        prefs.set(key, text)
      },
      remove: (key: string) => {
        note(`remove ${key}`)
        prefs.delete(key)
      },
    },
    events: {
      on: () => () => {},
      send: (name: string, extra?: unknown) => note(`send ${name} ${JSON.stringify(extra)}`),
    },
    frames: { open: ({ name, url }: { name: string; url: string }) => note(`frame ${name} ${url}`) },
    windows: {
      backTo: (name: string) => note(`back to ${name}`),
      openWithBar: ({ name, pageParam }: { name: string; pageParam?: object }) =>
        note(`open ${name} ${JSON.stringify(pageParam)}`),
    },
    permissions: { check: async () => true },
    page: { windowWidth: 390, windowHeight: 800 },
    media: {
      takePicture: async ({ source }: { source: string }) => {
        note(`picture from ${source}`)
        return { data: 'YQ==', base64Data: 'data:image/jpeg;base64,YQ==' }
      },
    },
    refresh: { done: () => note('refresh done') },
    ui: {
      toast: ({ msg }: { msg: string }) => note(`toast ${msg}`),
      endToast() {},
      alert: async ({ msg }: { msg: string }) => note(`alert ${msg}`),
      confirm: async ({ msg }: { msg: string }) => {
        note(`confirm ${msg}`)
        return { button: answers.shift() ?? 1 }
      },
    },
    device: { restart: () => note('restart') },
  }
  Object.defineProperty(window, 'parent', { configurable: true, value: { shellOf: () => shell } })

  return {
    prefs,
    calls,
    /** The buttons that the user will press, counted from 1. */
    answers,
    /** The calls of one kind, such as `toast`. */
    callsOf: (kind: string) => calls.filter((call) => call.startsWith(`${kind} `) || call === kind),
    readJson: (key: string): unknown => JSON.parse(prefs.get(key) || 'null'),
  }
}

/**
 * For unit tests: a backend with a reply per path, which may come later. An Error is a refusal. Records the requested
 * paths.
 */
export function fakeBackend(answers: Record<string, unknown>) {
  const paths: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    const path = address.split('?')[0]!
    paths.push(path)
    const data = await answers[path]
    const refusal = data instanceof Error
    return new Response(JSON.stringify({ success: !refusal, message: refusal ? data.message : '', data }))
  })
  return paths
}
