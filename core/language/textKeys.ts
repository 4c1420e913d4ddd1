import type { TextGroups, Texts } from '@/i18n/keys'

/** The key of any text, such as `common.save`. */
export type TextKey = keyof Texts

/** What the keys of several texts begin with, such as `common`. */
export type TextGroup = keyof TextGroups

/** The rest of a key after its group: `save` is a `TextName<'common'>`. */
export type TextName<Group extends TextGroup> = keyof TextGroups[Group] & string

/**
 * The arguments of a look-up after the key, given the names of the text's placeholders (`null` for none). They are
 * optional if the key may stand for texts with and without placeholders.
 */
export type TextParameters<Placeholder> = [Placeholder] extends [null]
  ? []
  : null extends Placeholder
    ? [params?: Partial<Record<Placeholder & string, unknown>>]
    : [params: Record<Placeholder & string, unknown>]

export type { TextGroups, Texts }
