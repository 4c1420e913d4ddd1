import { chineseRefusals } from './chineseRefusals'

type Template = keyof typeof chineseRefusals

/** The template with room for any value where it has a name in braces. */
type Filled<Text extends string> = Text extends `${infer Start}{${string}}${infer End}`
  ? `${Start}${string}${Filled<End>}`
  : Text

/** A text that does not compile here lacks its Chinese in `chineseRefusals.ts`. */
export type RefusalText = Filled<Template>

type FaultOf<Text> = Text extends `{goods}: ${infer Fault}` ? Fault : never
/** What can be wrong with goods that the refusal names first. */
export type GoodsFault = Filled<FaultOf<Template>>

/** What a handler throws to say no: the app shows the message. */
export class Refusal extends Error {
  constructor(
    message: RefusalText,
    readonly data?: unknown,
  ) {
    super(message)
  }
}

/** The record does not exist any more. Deleting it once more succeeds all the same: see `answerOnce` in `server.ts`. */
export class Gone extends Refusal {}

const PLACE = /\{(\w+)\}/g

const templates = Object.entries(chineseRefusals).map(([english, chinese]) => {
  const fixed = english.replace(/[.?*+()[\]|^$\\]/g, '\\$&')
  return { pattern: new RegExp(`^${fixed.replace(PLACE, '(?<$1>.*)')}$`, 's'), chinese }
})

/** The message in the language that the app asks for. There is only English and Chinese. */
export function inLanguage(locale: string | undefined, message: string) {
  if (!locale?.startsWith('zh')) return message
  for (const { pattern, chinese } of templates) {
    const found = pattern.exec(message)
    if (found) return chinese.replace(PLACE, (_place, name: string) => found.groups?.[name] ?? '')
  }
  return message
}
