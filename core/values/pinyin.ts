import { shallowRef, watch } from 'vue'
import { plainCode } from './codes'

type Dictionary = typeof import('pinyin-pro')
/** A code or a barcode may come from the backend as a number. */
type Searched = string | number | null | undefined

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
  return loading
}

/**
 * The reading of a text, one element for each Chinese character and one for each run of others, without tones. The
 * characters themselves until the dictionary is there.
 */
export function toPinyin(text: string | null | undefined, { style }: { style?: string } = {}) {
  if (!dictionary.value) {
    void loadDictionary()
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

const HAN = /\p{Script=Han}/u

const known = new Map<string, string[]>()

/** A cache: lists are searched at every keystroke, and each name should be converted only once. */
function initialsOf(text: string) {
  const initials = known.get(text) ?? toPinyin(text, { style: toPinyin.STYLE_FIRST_LETTER })
  if (dictionary.value) known.set(text, initials)
  return initials
}

/** A shorter list is converted in no time at its first search. */
const MANY_NAMES = 200
const SLICE_MS = 5
/** Lets the list paint first. */
const START_DELAY_MS = 300

const pause = (ms = 0) => new Promise((resolve) => setTimeout(resolve, ms))

/** Converts the Chinese names of a long list in the background, in short slices, so that no keystroke waits for that. */
export function useInitialsAhead(texts: () => Searched[]) {
  watch(
    texts,
    async (current, _earlier, onCleanup) => {
      let isStale = false
      onCleanup(() => (isStale = true))
      await pause(START_DELAY_MS)
      const names = current.map((text) => String(text ?? '').toLowerCase()).filter((text) => HAN.test(text))
      if (isStale || names.length < MANY_NAMES) return
      await loadDictionary()
      let sliceEnd = 0
      for (const name of names) {
        if (performance.now() > sliceEnd) {
          await pause()
          if (isStale || !dictionary.value) return
          sliceEnd = performance.now() + SLICE_MS
        }
        initialsOf(name)
      }
    },
    { immediate: true },
  )
}

/** Whether the text contains the search text, or its initials do from the start of a character or word. */
export function matchesPinyin(value: Searched, search: string, { matchCase = false } = {}) {
  const text = String(value ?? '')
  const searched = text.toLowerCase()
  const wanted = search.toLowerCase()
  if (matchCase ? text.includes(search) : searched.includes(wanted)) return true
  if (/^\d+$/.test(plainCode(search))) return text.includes(plainCode(search))
  // Initials are Latin letters, so a search for a barcode or a Chinese word needs no dictionary.
  if (!/[a-z]/.test(wanted) || !HAN.test(searched)) return false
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
