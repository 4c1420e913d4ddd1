import { createApp } from 'vue'
import './shell.css'
import { loadPageFiles } from './pages/pageFiles'
import { shellOf } from './shellOf'
import ShellApp from './ShellApp.vue'
import type { ShellHost } from './types'
import { followAppearance } from './windows/appearance'
import { takeBrowserBack } from './windows/back'
import { followKeyboard } from './windows/keyboard'
import { followShell } from './windows/user'

loadPageFiles().catch((error: unknown) => console.error('Failed to load the list of pages:', error))

Object.assign(window, { shellOf } satisfies ShellHost)
takeBrowserBack()
followShell()
followAppearance()
followKeyboard()
// The youngest thing that the app can't do without. Where it is missing, `launch.js` says that the browser is too old.
if ('timeout' in AbortSignal) createApp(ShellApp).mount('#shell')

if (__DEVELOPMENT__) void import('./testControls')
