import { computed, watchEffect } from 'vue'
import { translate } from '../language/language'
import { getShell, useShellEvent } from '../shell/shell'
import { openRightPop } from '../ui/dialogs'
import { barIcon, barText, keyBack, type BarIconName } from '../ui/windows'

/** Text, an icon or both. An icon alone needs a `label` for screen readers. */
type Look =
  { text: string; icon?: BarIconName; label?: undefined } | { text?: undefined; icon: BarIconName; label: string }

export type BarAction = Look & { run: () => unknown }

export interface MenuAction {
  text: string
  run: () => unknown
}

/** `false` leaves an entry out, so that it can be written as `mayEdit && { … }`. */
type Entries<Entry> = () => Array<Entry | false>

const present = <Entry>(entries: Entries<Entry>) => entries().filter((entry): entry is Entry => entry !== false)

const lookOf = ({ text, icon, label }: Look) => ({
  ...(text && barText(text)),
  ...(icon && barIcon(icon, text ?? label)),
})

/** The buttons at the right of the navigation bar. They follow whatever `buttons` reads, the language included. */
export function useBarButtons(buttons: Entries<BarAction>) {
  const shown = computed(() => present(buttons))
  watchEffect(() => getShell()?.bar.set({ navigationBar: { rightButtons: shown.value.map(lookOf) } }))
  useShellEvent('navitembtn', (_value, { type, index = 0 }) => {
    if (type === 'right') void shown.value[index]?.run()
  })
  // Once a page listens to the bar, the shell no longer handles the left button for it.
  keyBack()
}

/**
 * A "more" button that opens a menu, for a bar with other buttons beside it. Put it last, because the menu points at
 * the outermost button. Returns `false` for an empty menu.
 */
export function barMenu(entries: Entries<MenuAction>): BarAction | false {
  const shown = present(entries)
  async function run() {
    const index = await openRightPop(shown.map(({ text }) => ({ title: text })))
    await shown[index]?.run()
  }
  return shown.length > 0 && { icon: 'toolbar-more2', label: translate('common.more'), run }
}

/** A menu as the navigation bar's only button. */
export const useBarMenu = (entries: Entries<MenuAction>) => useBarButtons(() => [barMenu(entries)])
