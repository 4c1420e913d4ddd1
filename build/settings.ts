import type { Plugin } from 'vite'

type Settings = Record<string, string | undefined>

/** Tokens and passwords travel to these addresses, so plain http is only for a backend on the developer's computer. */
function isSafeAddress(address: string) {
  if (!URL.canParse(address)) return false
  const { protocol, hostname, search, hash } = new URL(address)
  const isLocal = protocol === 'http:' && ['localhost', '127.0.0.1', '[::1]'].includes(hostname)
  return (protocol === 'https:' || isLocal) && !search && !hash
}

/** Checks the settings of a release, which `env.d.ts` describes. With a fault the app would be unsafe or not work. */
export function checkSettings(settings: Settings) {
  const { VITE_API_BASE, VITE_QINIU_UPLOAD_ADDRESS, VITE_AWS_IMAGE_HOST } = settings
  const faults: string[] = []
  const warnings: string[] = []
  for (const [name, address] of Object.entries({ VITE_API_BASE, VITE_QINIU_UPLOAD_ADDRESS })) {
    if (address && !isSafeAddress(address)) faults.push(`${name} must be an https address without a query.`)
  }
  if (VITE_AWS_IMAGE_HOST && !/^[a-z\d.-]+(:\d+)?$/i.test(VITE_AWS_IMAGE_HOST)) {
    faults.push('VITE_AWS_IMAGE_HOST must be a host name, without "https://" or a path.')
  }
  if (!VITE_API_BASE) {
    warnings.push('VITE_API_BASE is not set: the app will look for its backend on the host that serves it.')
    return { faults, warnings }
  }
  if (!VITE_QINIU_UPLOAD_ADDRESS) {
    warnings.push(
      'VITE_QINIU_UPLOAD_ADDRESS is not set: merchants in mainland China will not be able to upload pictures.',
    )
  }
  if (!VITE_AWS_IMAGE_HOST) {
    warnings.push('VITE_AWS_IMAGE_HOST is not set: the app will not recognise the pictures of merchants abroad.')
  }
  return { faults, warnings }
}

/** Stops the build of a release whose settings are wrong. */
export function releaseSettings(): Plugin {
  return {
    name: 'release-settings',
    apply: (_config, { command, mode }) => command === 'build' && mode === 'production',
    configResolved({ env, logger }) {
      const { faults, warnings } = checkSettings(env)
      for (const warning of warnings) logger.warn(warning)
      if (faults.length) throw new Error(`The settings of this release are wrong:\n${faults.join('\n')}`)
    },
  }
}
