import { completeAddress } from '@/core/navigation/outside'

const env = import.meta.env

const complete = (setting: unknown, usual: string) => completeAddress(String(setting || usual))

/** Pages of the maker outside the app. Mainland China has some of its own. */
export const manualAddress = () => complete(env.VITE_MANUAL, '/manual')
export const desktopAddress = (isMainland: boolean) =>
  complete(isMainland ? env.VITE_DESKTOP_DOWNLOAD_CN : env.VITE_DESKTOP_DOWNLOAD, '/admin/#/download')
export const filingLookupAddress = () => complete(env.VITE_FILING_LOOKUP, '/filing')

/** The registration page of the web admin learns which merchant it is for. */
export function miniAppAddress(merchantNO: string | number, now: number) {
  const page = complete(env.VITE_MINI_APP_REGISTRATION, '/admin/#/miniapp/register')
  return `${page}${page.includes('?') ? '&' : '?'}m=${encodeURIComponent(merchantNO)}&r=${now}`
}

/** The number under which the authorities know the app. */
export const filingNumber = String(env.VITE_FILING_NUMBER ?? '')

/** The account that the maker's own staff signs in with. */
export const maintenanceAccount = String(env.VITE_MAINTENANCE_ACCOUNT ?? '')
