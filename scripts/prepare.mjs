import { execFileSync, spawn } from 'node:child_process'
import { existsSync, readFileSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const isWindows = process.platform === 'win32'

/** Installs the packages when there are none yet, or when the lock file has changed since. */
export function installPackages() {
  const installed = 'node_modules/.package-lock.json'
  const upToDate = existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs
  if (upToDate) return
  console.log('Installing the packages …')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund'], { stdio: 'inherit', shell: isWindows })
}

function onPath(...names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find((file) => existsSync(file))
}

const wellKnown = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
]

const findChromium = () =>
  process.env.CHROMIUM ??
  onPath('chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome') ??
  wellKnown.find((file) => existsSync(file))

/** Installs packages of the system, where this is possible. */
function installFromSystem(what, packages) {
  if (process.getuid?.() !== 0 || !onPath('apt-get')) return
  console.log(`Installing ${what} from the system’s packages …`)
  try {
    execFileSync('apt-get', ['update'], { stdio: 'ignore' })
    execFileSync('apt-get', ['install', '--yes', '--no-install-recommends', ...packages], { stdio: 'pipe' })
  } catch (error) {
    console.error(String(error.stderr || error.message))
  }
}

/** The browser for the tests: the one in `CHROMIUM`, one on this computer, or the system's package of it. */
export function chromium() {
  if (!findChromium()) installFromSystem('Chromium', ['chromium'])
  if (!existsSync('/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf')) {
    installFromSystem('the font of the tests', ['fonts-dejavu-core'])
  }
  const found = findChromium()
  if (found) return found
  throw new Error(
    'The browser tests need Chromium. Install it (on Debian and Ubuntu: "sudo apt-get install chromium") ' +
      'or name one in the variable CHROMIUM.',
  )
}

/** Whether the tests can run in WebKit here, the engine of iPhones. Installs the system's packages of it. */
export function hasWebKit() {
  const isThere = () => ['WebKitWebDriver', 'xvfb-run', 'xauth'].every((name) => onPath(name))
  if (!isThere()) installFromSystem('WebKit', ['webkit2gtk-driver', 'xvfb', 'xauth'])
  return isThere()
}

/** The script behind a package's own command, such as `vite`. */
function scriptOf(command, packageName = command) {
  const { bin } = JSON.parse(readFileSync(join('node_modules', packageName, 'package.json'), 'utf8'))
  return join('node_modules', packageName, typeof bin === 'string' ? bin : bin[command])
}

/** Runs a script of ours or a package's command. Settles with its exit code. */
export function run(command, args, options = {}) {
  const file = command.endsWith('.mjs') ? command : scriptOf(command, options.package)
  const child = spawn(process.execPath, [file, ...args], {
    stdio: options.quiet ? 'pipe' : 'inherit',
    env: { ...process.env, ...options.env },
  })
  let output = ''
  child.stdout?.on('data', (text) => (output += text))
  child.stderr?.on('data', (text) => (output += text))
  return new Promise((resolve) => child.on('close', (code) => resolve({ code: code ?? 1, output })))
}
