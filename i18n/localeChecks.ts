// What can be told about a translation without understanding it. `scripts/checkTexts.mjs` runs these checks.

/** Texts by full key. */
export type Texts = Map<string, string>

/** A text in its locale, with the two that it was written from. */
export interface Translation {
  key: string
  text: string
  english: string
  chinese: string
}

/** The writing systems of the locales that don't use Latin letters. Names and codes stay Latin in all of them. */
const SCRIPTS: Record<string, string[]> = {
  ar: ['Arabic'],
  th: ['Thai'],
  km: ['Khmer'],
  ko: ['Hangul'],
  ja: ['Han', 'Hiragana', 'Katakana'],
  zh: ['Han'],
}

const languageOf = (locale: string) => locale.split('-')[0]
const classOf = (scripts: string[]) => scripts.map((script) => `\\p{Script_Extensions=${script}}`).join('')

/** Without placeholders, markup and addresses. */
const wordsIn = (text: string) => text.replace(/\{\w+\}|<[^>]+>|\S+[@/]\S+/g, ' ')

/** The characters that an old two-byte encoding has within these first bytes. */
function repertoire(encoding: string, firstByte: number, lastByte: number) {
  const decoder = new TextDecoder(encoding)
  const characters = new Set<string>()
  for (let first = firstByte; first <= lastByte; first++) {
    for (let second = 0x40; second <= 0xfe; second++) characters.add(decoder.decode(Uint8Array.of(first, second)))
  }
  return characters
}

const BIG5 = repertoire('big5', 0xa4, 0xf9)
const OWN_CHARACTERS: Record<string, Set<string>> = {
  'zh-HK': BIG5,
  'zh-TW': BIG5,
  'ja-JP': repertoire('shift_jis', 0x88, 0xea),
}

/** Texts that stay as they are, against the rules: brands as their owners write them, and two settled wordings. */
const EXCEPTIONS: Record<string, RegExp> = {
  'zh-HK': /^cloudPrint\.brand[A-Z]|^homeTabs2\.wxMsgCode\.albumAuthTip$/,
  'zh-TW': /^cloudPrint\.brand[A-Z]|^dataDebitcard\.messages\.loading$/,
  'ja-JP': /^cloudPrint\.brand[A-Z]|^login2\.brandName$/,
}

/** Words that give away a text which was converted or copied from a sister locale. */
const FOREIGN_WORDS: Record<string, RegExp> = {
  'zh-HK': /保存(?!期)|搜索|加載|默認|設置|信息/,
  'zh-TW': /保存(?!期)|搜索|加載|默認|設置|信息|打印|短信|網絡/,
  'pt-PT': /você|celular|\bSalvar|\bExcluir|cadastr|usuário|estoque|\(s\)|ndo\.\.\./i,
  'pt-BR': /telemóvel|ecrã|utilizador|\bregisto\b|A guardar/i,
  'ms-MY': /\b(Silakan|toko|karyawan|kartu|nomor|layanan|Apakah)\b/i,
  'id-ID': /\b(Sila|kedai|kad|nombor|perkhidmatan)\b/i,
}

/** Names that locales with a script of their own may leave in Latin letters. */
const NAMES = new Set(
  'Alipay Douyin Meituan Dianping Koubei Lakala Shouqianba Tianxia Leshua Suning Maiyatian Xprinter Daqu Smart Shangpeng Yousheng Yilian Cloud Pay Qilan Puji Intelligence Advisor Lumra Android Logo App Code Email'.split(
    ' ',
  ),
)

/** Returns a function that says what is certainly wrong with a text of this locale. */
export function faultFinder(locale: string, simplifiedChinese: Iterable<string>) {
  const scripts = SCRIPTS[languageOf(locale)]
  const ownLetter = scripts && new RegExp(`[${classOf(scripts)}]`, 'u')
  const otherLetter = new RegExp(`(?![${classOf(['Latin', 'Common', ...(scripts ?? [])])}])\\p{L}`, 'u')
  const own = OWN_CHARACTERS[locale]
  const simplified = new Set([...simplifiedChinese].join('').match(/\p{Script=Han}/gu))
  const usesBlanks = !['zh', 'ja', 'ko'].includes(languageOf(locale))

  return ({ key, text, english, chinese }: Translation) => {
    if (EXCEPTIONS[locale]?.test(key)) return []
    // A word that the Chinese text has in Latin letters too is a name or a code. So is one with a capital inside.
    const words = (wordsIn(text).match(/\b[A-Za-z][a-z]{2,}\b/g) ?? []).filter((word) => !chinese.includes(word))
    const isName = words.length < 4 && words.every((word) => NAMES.has(word))
    const lacking = own ? [...text].filter((sign) => simplified.has(sign) && !own.has(sign)) : []
    const lostBlank = english.trim() !== '' && [/^ /, / $/].some((end) => end.test(english) && !end.test(text))
    return [
      ownLetter && !isName && !ownLetter.test(text) && 'is not in the script of its language',
      otherLetter.test(text) && 'has letters of another script',
      lacking.length > 0 && `has the simplified characters ${lacking.join('')}`,
      locale.startsWith('zh') && FOREIGN_WORDS[locale]?.test(text) && 'has a word of mainland China',
      usesBlanks && lostBlank && 'has lost a blank at one end',
      text.includes('…') && !english.includes('…') && 'has "…" for "..."',
    ].filter((fault) => typeof fault === 'string')
  }
}

/** By English term, the words that a locale's `glossary.md` allows for it. */
export function readGlossary(markdown: string) {
  const rows = markdown.split('\n').flatMap((line) => (line.startsWith('|') ? [line.split('|').slice(1, 3)] : []))
  return new Map(
    rows.slice(2).map(([term, words]) => [term.trim(), words.split(',').map((word) => word.trim().toLowerCase())]),
  )
}

const isLong = (text: string) => text.split(' ').length >= 4 || (text.match(/\p{Script=Han}/gu)?.length ?? 0) >= 8
const numbersIn = (text: string) => (wordsIn(text).match(/\d+/g) ?? []).sort().join()

/** Returns the groups that have more than `most` different values, one after the other. */
function spreadOver(all: Translation[], groupOf: (one: Translation) => string, valueOf: typeof groupOf, most: number) {
  const groups = new Map<string, Translation[]>()
  for (const one of all) groups.set(groupOf(one), [...(groups.get(groupOf(one)) ?? []), one])
  return [...groups.values()].filter((group) => new Set(group.map(valueOf)).size > most).flat()
}

/** A label alone: some have a capital or a soft hyphen, or a colon before their value. */
const bare = (text: string) => text.toLowerCase().replace(/\u00ad|[\s:：៖]+$/g, '')

/** Texts that somebody should read, by what is odd about them. Each list has honest texts in it too. */
export function doubts(locale: string, all: Translation[], glossary: Map<string, string[]>, sister?: Texts) {
  const labels = new Set(all.map(({ text }) => text))
  const lacksTerm = ({ text, english }: Translation) =>
    [...glossary].some(
      ([term, words]) =>
        ` ${wordsIn(english).toLowerCase()}`.includes(` ${term}`) &&
        !words.some((word) => text.toLowerCase().includes(word)),
    )
  const citesUnknownLabel = ({ text, english }: Translation) =>
    /\[[^{\]]+\]/.test(english) &&
    [...text.matchAll(/[[［「„«]\s?([^{\]］」“»]+?)\s?[\]］」“»]/g)].some(([, label]) => !labels.has(label))

  return {
    'The same as English': all.filter(({ text, english }) => text === english && /[a-z]{3}/.test(wordsIn(text))),
    'Longer texts that the sister locale has too': all.filter(
      ({ key, text }) => isLong(text) && sister?.get(key) === text,
    ),
    'Words of the sister locale': all.filter(({ text }) => FOREIGN_WORDS[locale]?.test(text)),
    'Without the word of the glossary': all.filter(lacksTerm),
    // English has several words for some Chinese labels, so one thing can get several names.
    'One Chinese text with several translations': spreadOver(
      all,
      (one) => bare(one.chinese || one.english),
      (one) => bare(one.text),
      1,
    ),
    'One translation for many texts': spreadOver(
      all,
      (one) => one.text,
      (one) => one.english.toLowerCase(),
      5,
    ),
    'Other numbers than in English': all.filter(
      ({ text, english }) => numbersIn(english) && numbersIn(text) !== numbersIn(english),
    ),
    'Cites a label that does not exist': all.filter(citesUnknownLabel),
  }
}
