/*
 * Supplies the default receipt and kitchen templates, merges stored text into them, and edits the
 * result. What is printed depends on the `info` list of each section, and the kitchen print mode
 * lives in the same list under `base`. `readTemplate` gives each caller its own object, which
 * `toggleElement` and `chooseMode` then change in place.
 */
import { readEscapedJson } from '@/core/values/percentEscape'
import type { PrintTemplateForm, TemplateSection } from './templates'

/**
 * Only these sections are merged field by field. Another stored field, such as `device`, replaces
 * its default whole.
 */
export const SECTIONS = ['base', 'goods', 'pay', 'member', 'other'] as const

interface DefaultTexts {
  title: string
  footer: string
}

export const receiptDefaults = ({ title, footer }: DefaultTexts): PrintTemplateForm => ({
  device: '',
  activeName: 'all',
  base: {
    info: ['TableNO', 'StoreDesc', 'PaperType', 'Seq', 'Memo', 'PaperNO', 'Operator', 'SaleDate'],
    Logo: { size: 1, Url: '' },
    StoreDesc: { size: 1, align: 2, marginBottom: 0 },
    PaperType: { size: 1, align: 2, marginBottom: 0, text: title },
    Seq: { size: 1, align: 2, marginBottom: 0 },
    Memo: { size: 1, marginBottom: 0 },
    TableNO: { size: 1, align: 2, marginBottom: 12 },
  },
  goods: {
    info: ['Sum', 'Title', 'GoodsNO', 'SKUKV', 'Price', 'Spec', 'SubTotal'],
    size: 1,
    specPrintType: 0,
    marginBottom: 0,
  },
  pay: { info: ['OrigPrice', 'PayPaperNO', 'PayPaperNOBarcode'], size: 1 },
  member: { info: ['UserName', 'MemberNO', 'Mobile', 'UserAddress', 'Balance', 'Point'], size: 1, marginBottom: 0 },
  other: {
    info: ['StoreTel', 'Address', 'Text', 'Image', 'PrintDate'],
    Text: footer,
    Image: { size: 1, Url: '' },
    size: 1,
  },
})

/**
 * Builds on a fresh receipt, so the nested objects that it reuses are not shared with another
 * template.
 */
export function kitchenDefaults(texts: DefaultTexts): PrintTemplateForm {
  const receipt = receiptDefaults(texts)
  const { size: _, ...other } = receipt.other
  return {
    ...receipt,
    device: null,
    base: { ...receipt.base, info: ['PaperType', 'Seq', 'TableNO', 'Memo', 'Operator', 'SaleDate'] },
    goods: { info: ['Sum', 'Title', 'GoodsNO', 'SKUKV', 'Price', 'Spec'], size: 1, marginBottom: 0 },
    other,
  }
}

/**
 * Arrays are excluded because spreading one into a section would add fields named 0, 1 and so on.
 */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Lays a stored template over a copy of the defaults, field by field within each section. Unknown fields are kept.
 * An empty or unreadable text gives the defaults.
 */
export function readTemplate(text: string | null | undefined, defaults: PrintTemplateForm): PrintTemplateForm {
  // The clone must be deep, because sections that the stored text lacks are handed out as they are
  // and edited later.
  const template = structuredClone(defaults)
  const stored = readEscapedJson<unknown>(text)
  if (!isRecord(stored)) return template
  const sections = SECTIONS.map((name) => {
    const section = isRecord(stored[name]) ? stored[name] : {}
    const info = Array.isArray(section.info) ? section.info : template[name].info
    return [name, { ...template[name], ...section, info }]
  })
  // The merged sections must come last. Otherwise the raw ones in `stored` would replace them and
  // lose the defaults.
  return { ...template, ...stored, ...Object.fromEntries(sections) }
}

/** An element that is switched off keeps its style. */
export function toggleElement(section: TemplateSection, key: string) {
  // An element that is switched on goes to the end, so switching 'TableNO' off and on turns
  // TableNO, Seq into Seq, TableNO.
  section.info = section.info.includes(key) ? section.info.filter((other) => other !== key) : [...section.info, key]
}

/** A kitchen template keeps its print mode among the elements of `base`. If it has several, the first here counts. */
const MODE_KEYS = ['CopyPrint', 'SinglePrint', 'SingleQtyPrint'] as const
export type PrintMode = (typeof MODE_KEYS)[number] | 'normal'

export const modeOf = ({ base }: PrintTemplateForm): PrintMode =>
  MODE_KEYS.find((key) => base.info.includes(key)) ?? 'normal'

/**
 * Removes every mode key before adding one, so a template that held several ends with at most one.
 * 'normal' is never stored: it is the absence of the others.
 */
export function chooseMode({ base }: PrintTemplateForm, mode: PrintMode) {
  base.info = base.info.filter((key) => !MODE_KEYS.some((modeKey) => modeKey === key))
  if (mode !== 'normal') base.info.push(mode)
}
