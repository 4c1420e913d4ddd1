import { shallowRef } from 'vue'

type Dictionary = typeof import('pinyin-pro')

// The dictionary is large. Reading the ref makes a computed list compute again when the dictionary has arrived.
const dictionary = shallowRef<Dictionary>()
let loading: Promise<void> | undefined

function loadDictionary() {
  loading ??= import('pinyin-pro').then(
    (loaded) => {
      dictionary.value = loaded
    },
    (error: unknown) => {
      loading = undefined
      console.error('Failed to load the pinyin dictionary:', error)
    },
  )
}

/**
 * The reading of a text, one element for each Chinese character and one for each run of others, without tones. The
 * characters themselves until the dictionary is there.
 */
export function toPinyin(text: string | null | undefined, { style }: { style?: string } = {}) {
  if (!dictionary.value) {
    loadDictionary()
    return Array.from(text ?? '')
  }
  return dictionary.value.pinyin(text ?? '', {
    pattern: style === toPinyin.STYLE_FIRST_LETTER ? 'first' : 'pinyin',
    toneType: 'none',
    type: 'array',
    nonZh: 'consecutive',
  })
}
toPinyin.STYLE_FIRST_LETTER = 'first_letter'

const known = new Map<string, string[]>()

/** A cache: lists are searched at every keystroke, and each name should be converted only once. */
function initialsOf(text: string) {
  const initials = known.get(text) ?? toPinyin(text, { style: toPinyin.STYLE_FIRST_LETTER })
  if (dictionary.value) known.set(text, initials)
  return initials
}

/** Whether the text contains the search text, or its initials do from the start of a character or word. */
export function matchesPinyin(text: string | null | undefined, search: string, { matchCase = false } = {}) {
  const searched = (text ?? '').toLowerCase()
  const wanted = search.toLowerCase()
  if (matchCase ? (text ?? '').includes(search) : searched.includes(wanted)) return true
  if (!/\p{Script=Han}/u.test(searched)) return false
  const initials = initialsOf(searched)
  // Only the first place counts: inside a run of other characters it is no match, whatever follows.
  const place = initials.join('').indexOf(wanted)
  let start = 0
  for (const initial of initials) {
    if (start >= place) break
    start += initial.length
  }
  return start === place
}

/** The rows whose field matches, in their order. */
export const pinyinFilter = <Row>(rows: Row[], field: keyof Row, search: string) =>
  rows.filter((row) => matchesPinyin(String(row[field] ?? ''), search))
