/*
 * Loads the menu of the current store and offers to set one up if it has nothing to sell.
 * `useMenu` starts `get_data` at once, so its caller first gets a menu that is still loading.
 * `get_data` waits for `loadMenu` through `useLoaded` before it looks at the lists, while a plain
 * `reload` never opens the dialog.
 */
import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { useLoaded } from '@/core/composables/useLoaded'
import { translate } from '@/core/language/language'
import { $manager_page } from '@/core/navigation/managerPage'
import { getShell } from '@/core/shell/shell'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import type { Menu, OrderMethod } from './menu'
import type { OrderingTexts } from './orderingTexts'

async function loadMenu(DistributionType: OrderMethod, MemberID?: Code): Promise<Menu> {
  const { storeID: StoreID } = currentSession()
  const request = { MemberID, StoreID, DistributionType }
  const found = await $frame.getDataObjectData<Partial<Menu>>('APP_TradeGoodsDos', request)
  // A reply without these lists, or no reply data at all, becomes a menu with empty lists, so
  // `get_data` can read their lengths.
  const { $1, $2, $4, $5, $6, ...settings } = found ?? {}
  return { ...settings, $1: $1 ?? [], $2: $2 ?? [], $4: $4 ?? [], $5: $5 ?? [], $6: $6 ?? [] }
}

async function offerSetUp({ title, message, addService, addGoods, home }: OrderingTexts['noMenu']) {
  const shell = getShell()
  const buttons = [addService, addGoods, home].map((key) => translate(key))
  // Answers count from 1 in the order of `buttons`. Without a shell there is no answer, and the
  // window stays open.
  const answer = await shell?.ui.confirm({ title: translate(title), msg: translate(message), buttons, leading: 2 })
  if (answer?.button === 3) return shell?.device.restart()
  if (answer?.button === 1) $manager_page.openService()
  else if (answer?.button === 2) $manager_page.openGoods()
  else return
  await closeWindow(1000)
}

/** Loads what the current store offers by one order method. `reload` does that again without a toast. */
export function useMenu(texts: OrderingTexts, method: OrderMethod, MemberID?: Code) {
  const { loaded: menu, failed, load: reload } = useLoaded(() => loadMenu(method, MemberID))

  async function get_data() {
    const clearToast = $toast.loading(translate(texts.loading), { blocksTaps: true })
    await reload()
    clearToast()
    // Both lists must be empty. While there is no menu value, nothing is offered.
    if (menu.value && !menu.value.$1.length && !menu.value.$2.length) await offerSetUp(texts.noMenu)
  }
  void get_data()

  return { menu, failed, get_data, reload }
}
