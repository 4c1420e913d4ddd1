import type { Page } from '@playwright/test'
import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import { inPage } from './inPage'

/** Signs in behind the app's back, for a test that only needs the backend. */
export async function signIn(page: Page, title: string) {
  const data = { mobile: accounts.beauty.owner, password: DEMO_PASSWORD }
  const reply = await page.request.post('/userApi/loginMerchantApp', { data })
  const { Token: token, RegisterCountry: registerCountry } = (await reply.json()).data
  const session = JSON.stringify({ token, registerCountry })
  await inPage(page, title, (shell, session) => shell.prefs.set('session', session), session)
}
