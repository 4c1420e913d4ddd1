import { translate } from '@/core/language/language'
import { barText, openTabLayout } from '@/core/ui/windows'

/** The button on the right chooses the language. */
export const openRegistration = (title: string) =>
  openTabLayout({
    name: 'register_index',
    title,
    pageParam: {},
    navigationBar: { rightButtons: [barText(translate('language.title'))] },
  })
