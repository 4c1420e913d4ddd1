import { translate } from '@/core/language'
import { barText, openTabLayout } from '@/core/windows'

/** The button on the right chooses the language. */
export const openRegistration = (title: string) =>
  openTabLayout({
    name: 'register_index',
    title,
    pageParam: {},
    navigationBar: { rightButtons: [barText(translate('language.title'))] },
  })
