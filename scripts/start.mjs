// Starts the whole app with its demo backend, also on a fresh clone.
import { installPackages, run } from './prepare.mjs'

installPackages()
process.exitCode = (await run('vite', ['--open', ...process.argv.slice(2)])).code
