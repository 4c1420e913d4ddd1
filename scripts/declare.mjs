// Writes the generated type declarations (components.d.ts and i18n/keys.d.ts). Vite's plug-ins do that as they start.
import { resolveConfig } from 'vite'

await resolveConfig({ mode: 'test', logLevel: 'warn' }, 'build')
