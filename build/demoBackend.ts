import type { IncomingMessage, ServerResponse } from 'node:http'
import { runnerImport, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import { accounts, DEMO_PASSWORD } from '../demo-backend/accounts.ts'
import type { answer } from '../demo-backend/server'

type Backend = { answer: typeof answer }

const MODULE = '/demo-backend/index.ts'

/** Tells below the server's address who can sign in there. */
function printAccounts(server: ViteDevServer | PreviewServer) {
  const { printUrls } = server
  server.printUrls = () => {
    printUrls.call(server)
    const { info } = server.config.logger
    info(`\n  Sign in with the password ${DEMO_PASSWORD} as`)
    for (const { merchant, owner, manager, employee } of Object.values(accounts)) {
      info(`  ${merchant}\n      owner ${owner}, manager ${manager}, employee ${employee}`)
    }
  }
}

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
      printAccounts(server)
      server.middlewares.use(serve(() => server.ssrLoadModule(MODULE) as Promise<Backend>))
    },
    configurePreviewServer(server) {
      printAccounts(server)
      const resolve = { alias: { '@': server.config.root } }
      const backend = runnerImport<Backend>(`.${MODULE}`, { resolve }).then(({ module }) => module)
      server.middlewares.use(serve(() => backend))
    },
  }
}
