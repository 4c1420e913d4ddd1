import { MARKETING_MODULES } from '../core/workbench/marketingModules.ts'

/** One locale's entry in `overseas-marketing-guides.json`. */
export interface MarketingGuide {
  /** By tool. */
  names?: Record<string, string>
  /** By tool: how it works. */
  mechanics?: Record<string, string>
  /** By kind of benefit. */
  benefits?: Record<string, string>
  /** These two hold `{name}`. */
  setupTemplate?: string
  exampleTemplate?: string
}

/** Composes the seven texts of each marketing tool. A tool that isn't translated yet is left to the default locale. */
export function composeMarketingTexts(guide: MarketingGuide) {
  const { names = {}, mechanics = {}, benefits = {}, setupTemplate = '', exampleTemplate = '' } = guide
  const modules = MARKETING_MODULES.flatMap(({ id, benefitType }) => {
    const [name, howItWorks, merchantValue] = [names[id], mechanics[id], benefits[benefitType]]
    if (!name || !howItWorks || !merchantValue) return []
    const overview = `${howItWorks} ${merchantValue}`
    const setupTips = setupTemplate.replace('{name}', () => name)
    const example = exampleTemplate.replace('{name}', () => name)
    return [[id, { name, benefit: overview, overview, howItWorks, merchantValue, setupTips, example }] as const]
  })
  return { overseasWorkbench: { marketing: { modules: Object.fromEntries(modules) } } }
}
