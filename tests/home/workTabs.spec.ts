import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import { expect, inPage, lastCode, logInAs, shown, test, type Page } from '../support'

async function openWorkTab(page: Page, account: string) {
  await logInAs(page, account)
  await inPage(page, 'homeTabs2_index', (shell) =>
    shell.windows.openWithBar({ name: 'work', title: 'Work', url: 'homeTabs2_worker_role1_index' }),
  )
  return shown(page, 'Work')
}

async function registerMerchant(page: Page) {
  const Mail = 'anna@studio.example'
  const sent = await page.request.get('/mail/sendValidateCode', { params: { mail: Mail } })
  const data = {
    Mail,
    Password: DEMO_PASSWORD,
    MailLogNO: (await sent.json()).data,
    ValidateCode: await lastCode(page),
    UserName: 'Anna',
    MerchantDesc: 'Anna’s Studio',
    SysVersion: 'mei',
    RegisterCountry: 'DE',
    TimeZoneIana: 'Europe/Berlin',
  }
  expect(await (await page.request.post('/userApi/regMerchantMail', { data })).json()).toMatchObject({ success: true })
  return Mail
}

test('a new merchant is led through the setup, step by step', async ({ page }) => {
  const work = await openWorkTab(page, await registerMerchant(page))
  const buttons = (name: string) => work.getByRole('button', { name, exact: true })
  const current = work.locator('[aria-current=step]')

  await expect(current).toContainText('Brand')
  await expect(buttons('Set up')).toHaveCount(3)
  for (const next of ['Stores', 'Employees', 'Services', 'Products', 'Session packages', 'Prepaid cards']) {
    await buttons('Done').click()
    await page.getByRole('button', { name: 'Confirm' }).click()
    await expect(current).toContainText(next)
  }
  await expect(buttons('Set up')).toHaveCount(7)
  await buttons('Done').click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(work.getByText('Set up your store')).toHaveCount(0)
})

test('a manager sees what waits in the store, and opens the opportunities of a stage', async ({ page }) => {
  const work = await openWorkTab(page, accounts.beauty.manager)
  await expect(work.getByRole('button', { name: /^\d+ Arrears$/ })).toBeVisible()
  await work.getByRole('button', { name: /^Paved \d+ · \u2066¥[\d,.]+\u2069$/ }).click()
  await expect(page.getByRole('heading', { name: 'Opportunities' })).toBeVisible()
})
