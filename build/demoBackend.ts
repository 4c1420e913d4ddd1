import type { IncomingMessage, ServerResponse } from 'node:http'
import { runnerImport, type Plugin } from 'vite'
import type { answer } from '../demo-backend/server'

type Backend = { answer: typeof answer }

const MODULE = '/demo-backend/index.ts'

/** Lets the stand-in backend answer from the same address as the app, in development and in preview. */
export function demoBackend(): Plugin {
  const serve =
    (load: () => Promise<Backend>) => async (request: IncomingMessage, response: ServerResponse, next: () => void) => {
      try {
        const backend = await load()
        if (!(await backend.answer(request, response))) next()
      } catch (error) {
        console.error('The demo backend failed:', error)
        response.statusCode = 500
        response.end()
      }
    }

  return {
    name: 'demo-backend',
    configureServer(server) {
      server.middlewares.use(serve(() => server.ssrLoadModule(MODULE) as Promise<Backend>))
    },
    configurePreviewServer(server) {
      const backend = runnerImport<Backend>(`.${MODULE}`).then(({ module }) => module)
      server.middlewares.use(serve(() => backend))
    },
  }
}
