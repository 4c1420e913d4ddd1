import type {
  PrintTemplateForm,
  StoredTemplate,
  StyledElement,
  TemplateSection,
} from '@/settings/printing/templates/templates'
import { isSame } from '../filters'
import type { MerchantData, Printer } from '../model'
import { answerObject, answerPost, Refusal, type Parameters } from '../server'
import { findStore } from '../settings/stores'
import { wordsOf } from '../words'
import { sheet, styled, type Line } from './markup'

const RECEIPT = '2'
const kitchenOf = (StoreID: string) => `3-${StoreID}`

function keyOf(data: MerchantData, { Type, StoreID }: Parameters) {
  if (isSame(Type, 2)) return RECEIPT
  if (isSame(Type, 3)) return kitchenOf(findStore(data, StoreID).StoreID)
  throw new Refusal('This kind of template is not known.')
}

answerObject<StoredTemplate>('PC_PrintTemplate', 'manager', (parameters, data) => ({
  TemplateJSON: data.printTemplates[keyOf(data, parameters)] ?? '',
}))

answerPost('PC_PrintModify', 'manager', (form, data) => {
  const key = keyOf(data, form)
  if (!parse(form.TemplateJSON)) throw new Refusal('The template cannot be read.')
  data.printTemplates[key] = form.TemplateJSON
})

type Section = 'base' | 'goods' | 'pay' | 'member' | 'other'
type Template = { [Name in Section]?: Partial<PrintTemplateForm[Name]> & TemplateSection }

function parse(text: unknown): Template | undefined {
  try {
    const template = JSON.parse(unescape(String(text)))
    return Array.isArray(template.base.info) ? template : undefined
  } catch {
    return undefined
  }
}

export type Layout = ReturnType<typeof layoutOf>

/** Answers what a template prints, and how. */
function layoutOf(template: Template) {
  const has = (section: Section, key: string) => !!template[section]?.info?.includes(key)
  return {
    template,
    has,
    /** A heading element in its own style, if it is switched on. */
    heading(key: StyledElement, line: Line) {
      const style = template.base?.[key]
      // The editor offers no alignment for the note, but stores "centre" as soon as its size is changed.
      return has('base', key) && styled(line, key === 'Memo' ? { size: style?.size } : style)
    },
    /** Those of the elements that are switched on, in the section's size. */
    section(section: Section, elements: Record<string, Line>) {
      const lines = Object.entries(elements).map(([key, line]) => has(section, key) && line)
      return styled(sheet(...lines), { size: section === 'base' ? 1 : template[section]?.size })
    },
  }
}

// Until a template has been set up, the printers use a short layout of their own.

export const receiptLayout = (data: MerchantData) =>
  layoutOf(
    parse(data.printTemplates[RECEIPT]) ?? {
      base: { info: ['StoreDesc', 'TableNO', 'Seq', 'PaperNO', 'SaleDate', 'Operator'] },
      goods: { info: ['SKUKV', 'SubTotal', 'Sum'] },
      member: { info: ['UserName'] },
      other: { info: ['Text'], Text: wordsOf(data)('谢谢惠顾', 'Thank you!') },
    },
  )

export const kitchenLayout = (data: MerchantData, StoreID: string) =>
  layoutOf(
    parse(data.printTemplates[kitchenOf(StoreID)]) ?? {
      base: { info: ['TableNO', 'PaperType', 'Memo'], PaperType: { text: wordsOf(data)('点菜单', 'New dishes') } },
      goods: { info: ['SKUKV'] },
    },
  )

/** The template in force for a printer; empty if none has been set up. */
export function templateOf({ printTemplates }: MerchantData, { PrintType, StoreID, PrintTemplateNO }: Printer) {
  return { 1: printTemplates[RECEIPT], 2: printTemplates[kitchenOf(StoreID)], 3: PrintTemplateNO }[PrintType] ?? ''
}
