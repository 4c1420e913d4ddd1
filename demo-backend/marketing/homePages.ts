/*
 * Manages the shop's home pages, which are copied from a template or made by a generator. A
 * generated page is listed at once without a picture, and reading the list later finishes it or
 * drops it, depending on how its job ended. Both ways of adding go through `addPage`, which puts
 * the newest page first.
 */
import type { HomePage, HomePageTemplate } from '@/settings/miniProgram/homePages'
import type { TemplateCategory } from '@/settings/miniProgram/templateTabs'
import { isSame, passes } from '../filters'
import { HOME_PAGE, type MerchantData } from '../model'
import { newID } from '../numbers'
import { pictureUrl } from '../pictures/drawings'
import { answerPath, answerPost, answerQuery, Gone, Refusal, type Caller } from '../server'
import { storeTime } from '../storeTime'
import { endOfJob, providersAnswer, startJob } from './providers'

function addPage(data: MerchantData, { store }: Caller, Tag: number, ScreenUrl: string) {
  const page = { PageNO: newID(data, 'W'), Tag, ScreenUrl, CreateDate: storeTime(store), Approval: 0 as const }
  data.homePages.unshift(page)
  return page
}

answerQuery<HomePage>('PC_MiniAppPage', 'staff', (_parameters, data, { world }) => {
  for (const page of data.homePages) {
    const end = endOfJob(world, page)
    // Filtering builds a new array, while the loop goes on over the old one. Removing the page in
    // place would make the loop skip the next one.
    if (end === 'refused') data.homePages = data.homePages.filter((other) => other !== page)
    if (end !== 'done') continue
    page.Tag = HOME_PAGE.ordinary
    // The remainder keeps the number below 360: 3 pages give 165, and 7 give 25 instead of 385.
    page.ScreenUrl = pictureUrl('mug', (data.homePages.length * 55) % 360)
  }
  return data.homePages
})

answerPost('PC_MiniAppPageModify', 'manager', ({ UpdateFlag, PageNO }, { homePages }) => {
  const page = homePages.find((page) => isSame(page.PageNO, PageNO))
  if (!page) throw new Gone('This home page no longer exists.')
  if (page.Tag === HOME_PAGE.generating) throw new Refusal('This home page is still being generated.')
  if (UpdateFlag === 'D') return void homePages.splice(homePages.indexOf(page), 1)
  if (UpdateFlag !== 'Tag') throw new Refusal('A home page can only be deleted or made the default.')
  // The old default steps down first, so that no second one remains. If the page was the default
  // already, the next line restores it.
  for (const other of homePages) if (other.Tag === HOME_PAGE.default) other.Tag = HOME_PAGE.ordinary
  page.Tag = HOME_PAGE.default
})

answerQuery<TemplateCategory>('PC_MiniAppHomePageTemplateCate', 'staff', ({ SysVersion }, data) =>
  data.homePageTemplateCates.filter((category) => ['', SysVersion].includes(category.SysVersion)),
)

// A category includes the templates of its children.
answerQuery<HomePageTemplate>('PC_MiniAppHomePageTemplate', 'staff', ({ CateNO }, data) => {
  // The parent comparison reaches one level down, so it does not bring in the children of
  // children.
  const categories = data.homePageTemplateCates.filter(
    (category) => passes(category.CateNO, CateNO) || isSame(category.PCateNO, CateNO),
  )
  return data.homePageTemplates.filter((template) => categories.some(({ CateNO }) => CateNO === template.CateNO))
})

answerPost('PC_MiniAppPageCopy', 'manager', ({ TemplateNO }, data, caller) => {
  const template = data.homePageTemplates.find((template) => isSame(template.TemplateNO, TemplateNO))
  if (!template) throw new Refusal('This template no longer exists.')
  addPage(data, caller, HOME_PAGE.ordinary, template.ScreenUrl)
})

answerPath('POST', '/ai_miniapp_page/home_page', 'manager', ({ body, data, caller, world }) => {
  if (!body.prompt || !body.anchor_prompt) throw new Refusal('The generator needs its prompts.')
  // A refusal at this point adds no page. One that comes after the job has started is handled when
  // the list is read.
  if (providersAnswer(world) === 'refused') throw new Refusal('The generator is busy. Please try again later.')
  startJob(addPage(data, caller, HOME_PAGE.generating, ''))
})
