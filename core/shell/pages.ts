/**
 * The parameters of every page, by page name. Each domain adds its pages in its own `pages.d.ts`:
 *
 *     declare module '@/core/shell/pages' {
 *       interface Pages {
 *         member_detail_index: { MemberID: Code; UserName?: string }
 *       }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- the domains fill it
export interface Pages {}

export type PageName = keyof Pages

export type NoParameters = { [name: string]: never }

/** The option `pageParam` of an opener. It may be left out if the page requires no parameter. */
export type WithParameters<Name extends PageName> =
  Record<never, never> extends Pages[Name] ? { pageParam?: Pages[Name] } : { pageParam: Pages[Name] }

/** The pages that take a parameter of this name, for a control that is told which page to open. */
export type PageWith<Parameter extends string> = {
  [Name in PageName]: string extends keyof Pages[Name] ? never : Parameter extends keyof Pages[Name] ? Name : never
}[PageName]

/** For a name that arrives at run time, from a push message or a stored setting. The shell reports an unknown one. */
export const uncheckedPageName = (name: string) => name as PageName
