// All that a browser test needs: `import { expect, logInAs, open, tap, test } from '../support'`.
export * from './backend'
export * from './examples'
export * from './inPage'
export * from './loginForm'
export * from './members'
export * from './screens'
export * from './session'
export * from './test'
