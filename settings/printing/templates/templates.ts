import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import { writeEscapedJson } from '@/core/values/percentEscape'

export interface PrintTextStyleEntry {
  /** From 0, small, to 4, the largest. */
  size: number
  /** 1 left, 2 centre, 3 right. */
  align: number
  text: string
  marginBottom: number
}

export interface PrintPictureEntry {
  size: number
  Url: string
}

export type StyledElement = 'StoreDesc' | 'PaperType' | 'Seq' | 'Memo' | 'TableNO'

export interface TemplateSection {
  /** The keys of the elements that are printed. */
  info: string[]
}

export interface PrintTemplateForm {
  device: string | null
  activeName: string
  base: TemplateSection & Record<StyledElement, Partial<PrintTextStyleEntry>> & { Logo: PrintPictureEntry }
  /** `specPrintType`: 0 prints a line's sale options by themselves, 1 after the name. */
  goods: TemplateSection & { size: number; specPrintType?: number; marginBottom: number }
  pay: TemplateSection & { size: number }
  member: TemplateSection & { size: number; marginBottom: number }
  other: TemplateSection & { Text: string; Image: PrintPictureEntry; size?: number }
}

/** The merchant has one receipt template (2), and each store its own kitchen template (3). */
export type TemplateKey = { Type: 2 } | { Type: 3; StoreID: Code }

export interface StoredTemplate {
  TemplateJSON?: string | null
}

export const loadTemplateText = async (key: TemplateKey) =>
  (await $frame.getDataObjectData<StoredTemplate>('PC_PrintTemplate', key))?.TemplateJSON

export const saveTemplate = (key: TemplateKey, template: PrintTemplateForm, { showToast = false } = {}) =>
  $frame.postBusiness(
    'PC_PrintModify',
    { ...key, TemplateJSON: writeEscapedJson(template), UpdateFlag: 'I' },
    showToast,
  )
