import { $frame } from '@/core/backend/frame'
import { booking, bookingAt } from '@/core/booking/booking'
import { isCode, type Code } from '@/core/values/codes'
import { withRowCount } from '../rowCount'
import type { GeneratorRequest } from './generatorRequest'
import type { TemplateCategory } from './templateTabs'

export interface HomePage {
  PageNO: Code
  /** 0: the default page. 100: being generated. Anything else: an ordinary page. */
  Tag: Code | null
  ScreenUrl?: string
  CreateDate?: string
  /** 1 if this page has to be the default while the mini-program is reviewed for listing. */
  Approval?: Code
}

export interface HomePageTemplate {
  TemplateNO: Code
  TemplateDesc?: string
  CreateDate?: string
  ScreenUrl?: string
}

/** The kind of mini-program page that is the home page. */
const Type = 0

export const isDefault = ({ Tag }: HomePage) => isCode(Tag, 0)
export const isGenerating = ({ Tag }: HomePage) => isCode(Tag, 100)

export const listHomePages = () => $frame.getStdQueryData<HomePage>('PC_MiniAppPage', { Type })

export const makeDefault = ({ PageNO }: HomePage) =>
  $frame.postBusiness('PC_MiniAppPageModify', { Tag: 0, Type, PageNO, UpdateFlag: 'Tag' })

export const deleteHomePage = ({ PageNO }: HomePage) =>
  $frame.postBusiness('PC_MiniAppPageModify', { Type, PageNO, UpdateFlag: 'D' })

export const listCategories = (SysVersion: string) =>
  $frame.getStdQueryData<TemplateCategory>('PC_MiniAppHomePageTemplateCate', { SysVersion })

export async function listTemplates(SysVersion: string, query: { CateNO: Code; start: number; length: number }) {
  const { CateNO, start, length } = query
  const params = { Type, SysVersion, CateNO, pageNo: start / length + 1, pageSize: length }
  return withRowCount(await $frame.getStdQueryData<HomePageTemplate>('PC_MiniAppHomePageTemplate', params))
}

// These are bookings, so that a retry after a lost answer does not make a second page.
export const pageFromTemplate = ({ TemplateNO }: HomePageTemplate) =>
  booking('PC_MiniAppPageCopy', { Type, TemplateNO })

export const generatedPage = (data: GeneratorRequest) => bookingAt({ url: '/ai_miniapp_page/home_page', data })
