import { answerOpenPath } from '../server'
import { outsidePage } from '../settings/outsidePage'

/** The sites that the app leads to while a build names no others, with the setting that names one. */
const SITES = [
  { path: '/manual', title: 'User manual', setting: 'VITE_MANUAL' },
  { path: '/support', title: 'Customer service', setting: 'VITE_SUPPORT_CHAT' },
  { path: '/filing', title: 'Filing lookup', setting: 'VITE_FILING_LOOKUP' },
  { path: '/qr-payment', title: 'Registration for QR payments', setting: 'VITE_QR_PAYMENT_REGISTRATION' },
  { path: '/admin/', title: 'Web admin', setting: 'VITE_DESKTOP_BASE_URL' },
]

for (const { path, title, setting } of SITES) {
  answerOpenPath('GET', path, () =>
    outsidePage(title, `<p>The demo has no such site. The setting ${setting} leads the app to yours.</p>`),
  )
}
